/*
 * Turns the two ends into Json and back: equal ends become a single number, a number read sets
 * both, and a list without exactly two items throws with its line.
 */
#include "engine/Effects/Between.h"

#include "engine/Core/Json.h"

namespace Engine {

Json CustomValue<Between>::ToJson(const Between& value) {
    if (value.from == value.to) return value.from;
    Json json = Json::Array();
    json.Add(value.from);
    json.Add(value.to);
    return json;
}

void CustomValue<Between>::FromJson(Between& value, const Json& json) {
    if (json.IsNumber()) {
        value = float(json.AsNumber());
        return;
    }
    if (json.Items().size() != 2) throw JsonError("expected a number or [from, to]", json.Line());
    value = {float(json.Items()[0].AsNumber()), float(json.Items()[1].AsNumber())};
}

}
