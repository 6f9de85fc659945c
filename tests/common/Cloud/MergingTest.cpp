/*
 * Feeds the three-way merge with a common past, the state here and the state there, and compares
 * the outcome with a record written out by hand. The first test goes through the rules by member
 * name, the groups of members that belong together and the defaults for members without a rule.
 * The second takes the rule for streaks alone, since its outcome depends on who has gone on and
 * who has stopped.
 */
#include "common/Cloud/Merging.h"
#include "engine/Text/Format.h"

#include <gtest/gtest.h>

using namespace Common;

TEST(Merging, PutsTogetherWhatTwoComputersHaveChanged) {
    using enum MergeRule;
    // Members that are not named here fall under the defaults: numbers add up their changes, lists
    // their additions and removals. In a group the first name leads: when area goes from 1 to 2 on
    // one side only, the pulls of that side are taken as they are, 1 and not 1 + 3. When both
    // sides have entered area 2, the old 40 pulls no longer count and 10 + 20 gives 30.
    const MergeRules rules{.members = {{"levels", Higher},
                                       {"until", Higher},
                                       {"claimed", Joined},
                                       {"streak", Latest},
                                       {"gifts", Places}},
                           .groups = {{"area", "pulls"}, {"until", "text"}}};
    // Some of the sums: coins go from 100 to 150 and 130, so 100 + 50 + 30 = 180; down to 20 and
    // 30 they would be -50, which is held at 0. With null as the past no change can be worked out,
    // so the higher 150 stands, whereas an empty record counts from zero and 2 + 3 stars make 5.
    // Dates are compared as dates: as plain text "12/31/2026" would beat "01/01/2027".
    const struct {
        // All but the first are JSON texts. A text inside a record that itself holds a record is
        // merged by its members, 1 + 1 + 2 = 4, but only one level deep.
        const char *what, *before, *here, *there, *merged;
    } cases[] = {
        {"what was earned on both adds up", R"({"coins": 100})", R"({"coins": 150})", R"({"coins": 130})",
         R"({"coins": 180})"},
        {"no debts", R"({"coins": 100})", R"({"coins": 20})", R"({"coins": 30})", R"({"coins": 0})"},
        {"an unknown past takes nothing away", "null", R"({"coins": 150, "list": ["a"]})",
         R"({"coins": 130, "list": ["b"]})", R"({"coins": 150, "list": ["b", "a"]})"},
        {"levels", R"({"levels": 5})", R"({"levels": 7})", R"({"levels": 6})", R"({"levels": 7})"},
        {"the later of two dates", R"({"until": ""})", R"({"until": "12/31/2026 10:00:00"})",
         R"({"until": "01/01/2027 10:00:00"})", R"({"until": "01/01/2027 10:00:00"})"},
        {"copies that were used up stay away", R"({"list": ["a", "a", "b"]})", R"({"list": ["b", "c"]})",
         R"({"list": ["a", "a", "b", "d"]})", R"({"list": ["b", "d", "c"]})"},
        {"what both claimed was claimed once", R"({"claimed": "1"})", R"({"claimed": "1,2,3"})",
         R"({"claimed": "1,2"})", R"({"claimed": "1,2,3"})"},
        {"counts by place", R"({"boosts": [3, 3]})", R"({"boosts": [2, 3]})", R"({"boosts": [3, 5]})",
         R"({"boosts": [2, 5]})"},
        {"a streak that ended here", R"({"streak": 4})", R"({"streak": 0})", R"({"streak": 4})",
         R"({"streak": 0})"},
        {"a wait that begins here, and there is only an earlier one that is over", "{}",
         R"({"since": "10/02/2026 17:01:15"})", R"({"since": "01/01/0001 00:00:00"})",
         R"({"since": "10/02/2026 17:01:15"})"},
        {"pulls belong to their area", R"({"area": 1, "pulls": 9})", R"({"area": 2, "pulls": 1})",
         R"({"area": 1, "pulls": 12})", R"({"area": 2, "pulls": 1})"},
        {"pulls of an area that both have entered since", R"({"area": 1, "pulls": 40})",
         R"({"area": 2, "pulls": 10})", R"({"area": 2, "pulls": 20})", R"({"area": 2, "pulls": 30})"},
        {"and what is counted there by name", R"({"area": 1, "pulls": {"a": 9}})",
         R"({"area": 2, "pulls": {"a": 1}})", R"({"area": 2, "pulls": {"a": 2, "b": 3}})",
         R"({"area": 2, "pulls": {"a": 3, "b": 3}})"},
        {"what came with a later date", R"({"until": "1", "text": "a"})", R"({"until": "1", "text": ""})",
         R"({"until": "2", "text": "b"})", R"({"until": "2", "text": "b"})"},
        {"what has ended here", R"({"until": "2", "text": "a"})", R"({"until": "1", "text": ""})",
         R"({"until": "2", "text": "a"})", R"({"until": "2", "text": ""})"},
        {"a record that lacks members", R"({"coins": 1, "stars": 2, "keys": 4})",
         R"({"coins": 1, "stars": 3, "keys": 4})", R"({"coins": 2})",
         R"({"coins": 2, "stars": 3, "keys": 4})"},
        {"counts that both began", R"({"values": {}})", R"({"values": {"stars": 2, "streak": 1}})",
         R"({"values": {"stars": 3, "streak": 4}})", R"({"values": {"stars": 5, "streak": 1}})"},
        {"also where they lie deeper", R"({"values": {}})",
         R"({"values": {"of": {"may": {"points": 20}}, "text": "{\"n\":2}"}})",
         R"({"values": {"of": {"may": {"points": 15}}, "text": "{\"n\":1}"}})",
         R"({"values": {"of": {"may": {"points": 35}}, "text": "{\"n\":3}"}})"},
        {"gifts may be called anything", "{}", R"({"gifts": {"levels": {"a": 1}, "b": 1}})",
         R"({"gifts": {"levels": {"a": 2}, "c": 1}})", R"({"gifts": {"levels": {"a": 2}, "c": 1, "b": 1}})"},
        {"a gift that the other computer has dropped", R"({"gifts": {"a": {}, "b": {}}})",
         R"({"gifts": {"a": {}, "b": {}}})", R"({"gifts": {"b": {}}})", R"({"gifts": {"b": {}}})"},
        {"a text may hold a record", R"({"text": "{\"n\":1}"})", R"({"text": "{\"n\":2}"})",
         R"({"text": "{\"n\":3}"})", R"({"text": "{\"n\":4}"})"},
        {"a text within it is only a text", R"({"text": "{\"n\":\"[1]\"}"})",
         R"({"text": "{\"n\":\"[1,2]\"}"})", R"({"text": "{\"n\":\"[1,3]\"}"})",
         R"({"text": "{\"n\":\"[1,2]\"}"})"},
    };
    // Both sides are printed from parsed values, so the spacing of the table does not matter but
    // the order within lists does.
    for (const auto& [what, before, here, there, merged] : cases)
        EXPECT_EQ(Merge(Json::Parse(before), Json::Parse(here), Json::Parse(there), rules).ToText(),
                  Json::Parse(merged).ToText())
            << what;
}

TEST(Merging, AStreakHasTheWinsOfBothAndEndsOnlyWhereNobodyGoesOnWithIt) {
    const MergeRules rules{.members = {{"wins", MergeRule::Streak}}};
    // No value gives a null record, which stands for an unknown past, not for zero wins.
    const auto record = [](std::optional<int> wins) {
        return wins ? Json::Parse(Format(R"({{"wins": {0}}})", *wins)) : Json();
    };
    // From 2 wins, 3 here and 6 there make 2 + 1 + 4 = 7. A loss here yields to 5 wins there, but
    // with 2 there nobody has gone on and the result is 0. Without a past the higher of 7 and 6 is
    // kept.
    const struct {
        std::optional<int> before;
        int here, there, merged;
    } cases[] = {{2, 3, 6, 7}, {2, 3, 2, 3}, {2, 0, 5, 5}, {2, 0, 2, 0}, {{}, 7, 6, 7}};
    for (const auto& [before, here, there, merged] : cases)
        EXPECT_EQ(Merge(record(before), record(here), record(there), rules), record(merged)) << here << there;
}
