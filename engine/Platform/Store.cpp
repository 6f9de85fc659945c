/*
 * Describes the catalogue's data to the engine, from the products down to their payouts; the store
 * itself lists no fields.
 */
#include "engine/Platform/Store.h"

#include "engine/Core/Describe.h"

namespace Engine {

DESCRIBE(PayoutDefinition) {
    Field<&Self::type>();
    Field<&Self::subtype>();
    Field<&Self::quantity>();
    Field<&Self::data>();
}

DESCRIBE(ProductDefinition) {
    Field<&Self::id>();
    Field<&Self::type>();
    Field<&Self::payouts>();
}

DESCRIBE(ProductCatalog) {
    Field<&Self::products>();
}

DESCRIBE(Store) {}

}
