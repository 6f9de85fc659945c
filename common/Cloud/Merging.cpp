/*
 * Merges a record that was changed on two computers, by comparing both copies with the last one
 * they shared. Merge hands the record to Merger::Object, which settles the groups first and then
 * passes the remaining members to Value. Value picks a rule by the member's name, or else by its
 * kind, and goes down into objects, lists and texts that hold JSON. The small functions above
 * Merger work out the single values. Their arguments stand in the order before, here, there, and
 * most ties go to there.
 */
#include "common/Cloud/Merging.h"

#include "common/Cloud/WireText.h"
#include "common/Values/TextUtility.h"
#include "engine/Time/DateTime.h"

#include <algorithm>
#include <cmath>

namespace Common {

// An empty list is none, so a list that is empty on one side is joined by its items instead of
// being merged by place, unless a rule names it.
bool IsListOfNumbers(const Json& value) {
    return value.IsArray() && value.Size() > 0 && std::ranges::all_of(value.Items(), &Json::IsNumber);
}

// The null is static, so the reference holds even where there is no item. Otherwise it points into
// the list and lives no longer than that.
const Json& ItemAt(const Json& list, size_t place) {
    static const Json none{nullptr};
    return list.IsArray() && place < list.Size() ? list.Items()[place] : none;
}

// A text beats what is no text. Two texts are compared as dates only if both parse, else by their
// characters. On a tie, or if neither is a text, b is returned.
Json Later(const Json& a, const Json& b) {
    if (!a.IsText() || !b.IsText()) return a.IsText() ? a : b;
    const std::optional<DateTime> dateA = DateTime::Parse(a.AsText()), dateB = DateTime::Parse(b.AsText());
    return (dateA && dateB ? *dateA > *dateB : a.AsText() > b.AsText()) ? a : b;
}

namespace {

// What is no number loses to a number. On a tie, or if neither is a number, b is returned.
Json Higher(const Json& a, const Json& b) {
    if (!a.IsNumber()) return b;
    return !b.IsNumber() || a.AsNumber() > b.AsNumber() ? a : b;
}

// Adds the change made here to the amount there: with 100 before, 70 here and 150 there, the 30
// spent here leave 120. If one of the three is missing no change can be worked out, and the higher
// amount holds.
Json Amount(const Json& before, const Json& here, const Json& there) {
    if (!before.IsNumber() || !here.IsNumber() || !there.IsNumber()) return Higher(here, there);
    const double sum = there.AsNumber() + here.AsNumber() - before.AsNumber();
    // Both may have spent the same.
    const double least = std::min({0.0, here.AsNumber(), there.AsNumber()});
    // With 100 before, 20 here and 10 there the sum is -70, which becomes 0. An amount that was
    // already below 0 on one side may stay there, so -5 lowers the floor to -5.
    const double amount = std::max(sum, least);
    // A fraction on either side keeps the result a double. Whole numbers are cut off at the
    // largest int, though they are stored in 64 bits.
    if (here.GetKind() == Json::Kind::Number || there.GetKind() == Json::Kind::Number) return amount;
    return int64_t(std::min(amount, double(std::numeric_limits<int>::max())));
}

// With a known copy before, a change here wins, even over another change there, and also if it is
// a removal. Only what is unchanged here is taken from there.
Json Latest(const Json& before, const Json& here, const Json& there) {
    if (before.IsNull()) {
        // Without a copy before, there wins unless it holds nothing of worth. The smallest date
        // counts as nothing only if here has a value to put in its place.
        const bool isEmpty = there.IsNull() || there == Json(false) || there == Json("") ||
                             (there == Json(ToText(DateTime::MinValue())) && !here.IsNull());
        return isEmpty ? here : there;
    }
    return here == before ? there : here;
}

// From 5 before, 7 here and 6 there make 8, as both went on. 0 here and 6 there make 6, as the
// streak goes on elsewhere. 0 here and an unchanged 5 there make 0, as only one side has played.
Json Streak(const Json& before, const Json& here, const Json& there) {
    if (!before.IsNumber() || !here.IsNumber() || !there.IsNumber()) return Higher(here, there);
    if (here == before || there == before) return Latest(before, here, there);
    const bool haveBothWon = std::min(here.AsNumber(), there.AsNumber()) > before.AsNumber();
    return haveBothWon ? Amount(before, here, there) : Higher(here, there);
}

// How often each item stands in a list.
std::map<std::string, int> Count(const Json& list) {
    // The key is the text of the sorted item, so objects that differ only in the order of their
    // members count as the same. What is no list counts nothing.
    std::map<std::string, int> counts;
    if (list.IsArray())
        for (const Json& item : list.Items()) counts[Wire::Sorted(item).ToText()]++;
    return counts;
}

// Works on counts, so that an item may stand in a list more than once. From [a, b] before, [a, c]
// here and [a, b, d] there comes [a, d, c]: b was removed here, and both new items stay. The items
// of there come first, in their order.
Json Joined(const Json& before, const Json& here, const Json& there) {
    const std::map<std::string, int> counted = Count(here), counts = Count(there), known = Count(before);
    const auto of = [](const std::map<std::string, int>& counts, const std::string& item) {
        const auto found = counts.find(item);
        return found != counts.end() ? found->second : 0;
    };
    // How many copies of each item are still to be added. Both passes share it, so the second one
    // adds only what the first left over.
    std::map<std::string, int> left;
    const auto add = [&](Json& all, const Json& list) {
        if (!list.IsArray()) return;
        for (const Json& item : list.Items()) {
            const std::string text = Wire::Sorted(item).ToText();
            const int mine = of(counted, text), theirs = of(counts, text), before = of(known, text);
            // What is new on both has come from one cause, and only once.
            const int wanted = before > 0 ? theirs + mine - before : std::max(mine, theirs);
            // The number is set when an item is first met and falls with each copy. It may start
            // at 0 or below, if both sides removed copies, and then none is added.
            if (left.try_emplace(text, wanted).first->second-- > 0) all.Add(item);
        }
    };
    Json all = Json::Array();
    add(all, there);
    add(all, here);
    return all;
}

// Looks at the first character only. Whether the text can be parsed shows later, in Value.
bool HoldsJson(const Json& value) {
    return value.IsText() && (value.AsText().starts_with('{') || value.AsText().starts_with('['));
}

// Of what is new to both: they have counted from 0, also within it. Null where nothing is counted.
Json Beginning(const Json& here, const Json& there) {
    // With 0 as the copy before, 3 here and 5 there add up to 8, where an unknown copy would give
    // 5.
    if (here.IsNumber() && there.IsNumber()) return 0;
    if (here.IsObject() && there.IsObject()) return Json::Object();
    return HoldsJson(here) && HoldsJson(there) ? Json("{}") : Json();
}

// Null for what is no text, which Joined counts as an empty list. Empty names are left out, so
// "a,,b" gives two.
Json ListOf(const Json& names) {
    if (!names.IsText()) return {};
    Json list = Json::Array();
    for (std::string& name : TextUtility::Split(names.AsText(), ',')) {
        if (!name.empty()) list.Add(std::move(name));
    }
    return list;
}

// The way back from ListOf. The items have to be texts.
Json NamesOf(const Json& list) {
    std::vector<std::string> names;
    for (const Json& name : list.Items()) names.push_back(name.AsText());
    return TextUtility::Join(names, ",");
}

struct Merger {
    const MergeRules& rules;
    bool opensTexts = true; // once: what lies in a text of a text is not ours, and may have no end

    // The order of the checks matters. A missing side is settled first, as the later steps need
    // two values. Texts that hold JSON are opened before any rule is looked up, so a rule for the
    // name of such a text applies only if one of them fails to parse. A named rule then goes
    // before the kind of the value.
    Json Value(std::string_view name, const Json& before, const Json& here, const Json& there) const {
        if (here.IsNull() || there.IsNull()) return Latest(before, here, there);
        if (opensTexts && HoldsJson(here) && HoldsJson(there)) {
            const Json mine = Wire::ParseOrNull(here.AsText()), theirs = Wire::ParseOrNull(there.AsText());
            // An unreadable copy before becomes null, which means unknown, and does not stop the
            // merge.
            const Json known = HoldsJson(before) ? Wire::ParseOrNull(before.AsText()) : Json();
            if (!mine.IsNull() && !theirs.IsNull())
                return Merger{rules, false}.Value({}, known, mine, theirs).ToText();
        }
        if (const auto rule = RuleOf(name)) return ByRule(*rule, before, here, there);
        if (here.IsObject() && there.IsObject()) return Object(before, here, there);
        if (IsListOfNumbers(here) && IsListOfNumbers(there)) return Places(before, here, there);
        if (here.IsArray() && there.IsArray()) return Joined(before, here, there);
        return here.IsNumber() && there.IsNumber() ? Amount(before, here, there)
                                                   : Latest(before, here, there);
    }

    // The table goes before the function. Without an answer from either, the kind of the value
    // decides.
    std::optional<MergeRule> RuleOf(std::string_view name) const {
        if (const auto rule = rules.members.find(name); rule != rules.members.end()) return rule->second;
        return rules.others != nullptr ? rules.others(name) : std::nullopt;
    }

    Json ByRule(MergeRule rule, const Json& before, const Json& here, const Json& there) const {
        switch (rule) {
        case MergeRule::Amount:
            return Amount(before, here, there);
        case MergeRule::Higher:
            // One number is enough to compare as numbers, since Higher passes over the side that
            // has none. Otherwise the two are taken for dates.
            return here.IsNumber() || there.IsNumber() ? Higher(here, there) : Later(here, there);
        case MergeRule::Joined:
            if (here.IsText() && there.IsText())
                return NamesOf(Joined(ListOf(before), ListOf(here), ListOf(there)));
            return Joined(before, here, there);
        case MergeRule::Latest:
            return Latest(before, here, there);
        case MergeRule::Streak:
            return Streak(before, here, there);
        case MergeRule::Places:
            return Places(before, here, there);
        }
        return there;
    }

    Json Places(const Json& before, const Json& here, const Json& there) const {
        if (here.IsObject() && there.IsObject()) {
            // Starts from there, so names that only there has are kept as they are. The loop
            // merges or adds those of here, with an empty name in place of their own so that data
            // is not taken for a member with a rule.
            Json all = there;
            for (const auto& [name, value] : here.Members()) {
                Json both = Value({}, before[name], value, there[name]);
                if (!both.IsNull()) all.Set(name, std::move(both)); // else the other computer has dropped it
            }
            return all;
        }
        Json all = Json::Array();
        // The result is as long as the longer list. [1, 2] before, [3, 2] here and [1, 5, 4] there
        // give [3, 5, 4]: the last place is missing here and before, so it comes from there.
        for (size_t place = 0; place < std::max(here.Size(), there.Size()); place++)
            all.Add(Value({}, ItemAt(before, place), ItemAt(here, place), ItemAt(there, place)));
        return all;
    }

    // Groups come first, because they decide which members are taken whole from one side and may
    // change what counts as known for the others. Only the outermost call sets isRecord.
    Json Object(const Json& before, const Json& here, const Json& there, bool isRecord = false) const {
        Json known = before;
        std::map<std::string_view, const Json*> leaders;
        for (const std::vector<std::string>& group : rules.groups) {
            const Json &old = before[group.front()], &mine = here[group.front()],
                       &theirs = there[group.front()];
            // If the first member went from 4 to 5 on both sides and another one from 100 to 30
            // here and 20 there, the old 100 would bring the sum down to 0. Counted from 0 it is
            // 50.
            if (mine == theirs && old.IsNumber() && old != mine) {
                // Both have moved on to the same one, and began at nothing there.
                for (const std::string& name : group)
                    known.Set(name, here[name].IsObject() ? Json::Object() : Json(0));
                // The loop has set the first member to 0 as well. Left so, 5 and 5 would add up to
                // 10; with 5 as known they stay 5.
                known.Set(group.front(), mine);
            }
            // With equal first members nobody leads, and the group is merged member by member.
            if (mine == theirs) continue;
            const bool isHere = (mine.IsNumber() ? Higher(mine, theirs) : Later(mine, theirs)) == mine;
            // A date that has not changed leads nobody.
            if (mine.IsText() && (isHere ? mine : theirs) == old) continue;
            // The pointers and names refer to the arguments and the rules, which outlive this
            // call. A member of two groups follows the later group that has a leader.
            for (const std::string& name : group) leaders[name] = isHere ? &here : &there;
        }
        Json all = Json::Object();
        const auto add = [&](const std::string& name) {
            const auto leader = leaders.find(name);
            // Both have begun it since, at nothing. A whole record begins with what a new player has.
            const bool isNew = !isRecord && known.IsObject() && known.Find(name) == nullptr;
            Json value = leader != leaders.end()
                             ? (*leader->second)[name]
                             : Value(name, isNew ? Beginning(here[name], there[name]) : known[name],
                                     here[name], there[name]);
            // A record that lacks a member takes nothing away.
            if (value.IsNull() && isRecord) value = here[name];
            if (!value.IsNull()) all.Set(name, std::move(value));
        };
        // Members follow the order of there, then come those that only here has. The check keeps a
        // name from being merged twice. What only the copy before has is not visited, so it stays
        // gone.
        for (const auto& [name, value] : there.Members()) add(name);
        for (const auto& [name, value] : here.Members()) {
            if (there.Find(name) == nullptr) add(name);
        }
        return all;
    }
};

}

Json Merge(const Json& before, const Json& here, const Json& there, const MergeRules& rules) {
    return Merger{rules}.Object(before, here, there, true);
}

}
