/*
 * Checks that values held through abstract base pointers survive the way to JSON and back.
 * SubclassConverter wraps such a value in an object with its class name under Type and its fields
 * under Object, and reading uses the name to create the right class. The other tests cover input
 * that can't be read, where the caller's default comes back, and a converter for the root class,
 * which is refused.
 */
#include "common/Json/SerializeJSON.h"
#include "common/Json/SubclassConverter.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

enum class Colour { RED = 1, GREEN = 2 };

class Shape : public Object {
    DESCRIBED(Shape, Object)
public:
    virtual int Corners() const = 0;
};
// Abstract like Shape, so a Box needs a second converter for its sides.
class Flat : public Shape {
    DESCRIBED(Flat, Shape)
public:
    int Corners() const override = 0;
};
class Square : public Flat {
    DESCRIBED(Square, Flat)
public:
    int Corners() const override { return 4; }
    Colour colour = Colour::RED;
};
class Box : public Shape {
    DESCRIBED(Box, Shape)
public:
    int Corners() const override { return 8; }
    std::vector<std::shared_ptr<Flat>> sides;
};
struct Sketch {
    RECORD(Sketch)
    std::vector<std::shared_ptr<Shape>> shapes;
    // Described as a field, yet the expected JSON has no entry for it.
    std::string _secret = "private";
};
DESCRIBE(Shape) {}
DESCRIBE(Flat) {}
DESCRIBE(Square) {
    Field<&Self::colour>();
}
DESCRIBE(Box) {
    Field<&Self::sides>();
}
DESCRIBE(Sketch) {
    Field<&Self::shapes>();
    Field<&Self::_secret>();
}

}

TEST(SerializeJSON, NamesTheClassesOfAbstractValues) {
    // The shape converter is given the flat one because a Box, itself a Shape, holds Flat values
    // inside.
    SubclassConverter flat(&Flat::StaticType), shape(&Shape::StaticType, &flat);
    const SerializeJSON::Converters converters{&shape, &flat};
    Sketch sketch;
    auto box = std::make_shared<Box>();
    box->sides.push_back(std::make_shared<Square>());
    sketch.shapes = {box, std::make_shared<Square>(), nullptr};
    const std::string json = SerializeJSON::ToJson(sketch, converters, true);
    // Both sides are parsed before they are compared, so the layout of the text does not matter.
    EXPECT_EQ(Json::Parse(json), Json::Parse(R"({"shapes": [
        {"Type": "Box", "Object": {"sides": [{"Type": "Square", "Object": {"colour": "RED"}}]}},
        {"Type": "Square", "Object": {"colour": "RED"}}, null]})"));
    const Sketch read = SerializeJSON::FromJson<Sketch>(json, {}, converters);
    ASSERT_EQ(read.shapes.size(), 3u);
    // The cast holds because the box was written first and the order is kept. The null keeps its
    // place too.
    EXPECT_EQ(static_cast<Box&>(*read.shapes[0]).sides.at(0)->Corners(), 4);
    EXPECT_EQ(read.shapes[1]->Corners(), 4);
    EXPECT_EQ(read.shapes[2], nullptr);
}

TEST(SerializeJSON, AnswersTheDefaultForWhatItCanNotRead) {
    SubclassConverter shape(&Shape::StaticType);
    LogCapture log;
    // In turn: no JSON at all, a number in place of the list, a class that is no Shape, an unknown
    // class, and an abstract class that can't be created.
    for (const char* json :
         {"no json", R"({"shapes": 5})", R"({"shapes": [{"Type": "Sketch", "Object": {}}]})",
          R"({"shapes": [{"Type": "Nothing", "Object": {}}]})",
          R"({"shapes": [{"Type": "Flat", "Object": {}}]})"}) {
        log.Clear();
        const Sketch read =
            SerializeJSON::FromJson<Sketch>(json, {{std::make_shared<Square>()}, ""}, {&shape});
        // The default holds one square, so a size of 1 shows that it came back whole.
        EXPECT_EQ(read.shapes.size(), 1u);
        ASSERT_EQ(log.Lines().size(), 2u) << json;
        EXPECT_TRUE(log.Lines()[0].text.starts_with("Error parsing json for ")) << log.Lines()[0].text;
        EXPECT_TRUE(log.Lines()[0].text.ends_with(json));
    }
    EXPECT_NE(log.Lines()[1].text.find("Invalid type received: "), std::string::npos);
    // A name with its namespace is good.
    log.Clear();
    // Only the last part of the dotted name has to match, and an enum may be given by its number.
    const char* named = R"({"shapes": [{"Type": "Any.Where.Square", "Object": {"colour": 2}}]})";
    EXPECT_EQ(SerializeJSON::FromJson<Sketch>(named, {}, {&shape}).shapes.size(), 1u);
    EXPECT_TRUE(log.Lines().empty());
}

TEST(SubclassConverter, RefusesToConvertEverything) {
    // The capture has to exist first, since the constructor itself logs the complaint.
    LogCapture log;
    const SubclassConverter all(&Object::StaticType);
    EXPECT_TRUE(log.Has("Do not use SubclassConverter with the object type"));
    EXPECT_FALSE(all.CanConvert(Square::StaticType));
}
