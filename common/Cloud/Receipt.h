#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Event.h"

#include <string>

namespace Common {

// What is given once to a player, by its name:
//   const Receipt receipt("RewardRoad_5"); // while it is paid
// His other computers hear of it, and who has heard that a gift is paid does not pay it. What two have both paid while
// they were apart stays his.
class Receipt {
public:
    explicit Receipt(const std::string& gift);

    // Whether one of his computers has paid the gift, as far as this one has heard.
    static bool IsKnown(const std::string& gift);
    // As if it was paid just now: only the latest are kept.
    static void Renew(const std::string& gift);
    static Event<const std::string&>& OnPaid() { return *_onPaid; } // before the gift is known

private:
    static inline AppStatic<Event<const std::string&>> _onPaid;
};

}
