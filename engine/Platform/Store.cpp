#include "engine/Platform/Store.h"

#include "engine/Core/Describe.h"

namespace Engine {

DESCRIBE(PayoutDefinition) {
    Field("type", &Self::type);
    Field("subtype", &Self::subtype);
    Field("quantity", &Self::quantity);
    Field("data", &Self::data);
}

DESCRIBE(ProductDefinition) {
    Field("id", &Self::id);
    Field("type", &Self::type);
    Field("payouts", &Self::payouts);
}

DESCRIBE(ProductCatalog) {
    Field("products", &Self::products);
}

DESCRIBE(Store) {}

}
