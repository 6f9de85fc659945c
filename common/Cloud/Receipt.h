#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Event.h"
#include "engine/Core/Json.h"

#include <map>
#include <string>

namespace Common {

// What is given once to a player, and what it has paid on this computer:
//   const Receipt receipt("RewardRoad_5"); // while it is paid
// Two computers that had not heard of each other may both have paid it. Once they agree, one of the payments is taken
// back, whatever it was, and of two amounts the lesser. The player's records meet those of the other computer one by one,
// so each has receipts of its own.
class Receipt {
public:
    explicit Receipt(std::string gift);
    ~Receipt();
    Receipt(const Receipt&) = delete;
    Receipt& operator=(const Receipt&) = delete;

    // Begins the name of what the player himself pays for. Those are kept longest: without them he pays on each computer.
    static constexpr const char* Bought = "Bought_";

    // Whether one of his computers has paid the gift, as far as this one has heard.
    static bool IsKnown(const std::string& gift);

    // The member in which a record carries its own, and in each of those the one with what was paid.
    static constexpr const char *Member = "Receipts", *Paid = "Paid";
    // Null for none.
    static Json Of(std::string_view record);
    static void Restore(std::string_view record, const Json& receipts);

    // The last copy that both computers knew, for Merge: what was paid here of a gift that was also paid there counts as
    // known to both, and so it comes once.
    static Json AddPaidTwice(const Json& before, const Json& here, const Json& there);
    // What a record loses by that, in the record's form.
    static Event<const Json&>& OnTakenBack() { return *_onTakenBack; }
    // The gift, when nothing here knows that it was paid before.
    static Event<const std::string&>& OnFirstPaid() { return *_onFirstPaid; }

private:
    static inline AppStatic<Event<const Json&>> _onTakenBack;
    static inline AppStatic<Event<const std::string&>> _onFirstPaid;
    std::string _gift;
    std::map<std::string, std::string> _before; // the player's records
};

}
