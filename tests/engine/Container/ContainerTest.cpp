/*
 * Checks how a container makes services, hands them to constructors and components, and reports
 * what it can't provide, and how a signal bus reaches its subscribers. Bindings come first, then
 * one Build, then the requests; asking before or binding after is an error. The small services
 * write their making and their end into one shared string, which shows the order of events. One
 * test uses the shared Container::App(), since scenes and instantiated templates are injected
 * there without a container being named; the other container tests have a local one.
 */
#include "engine/Container/Container.h"
#include "engine/Assets/Assets.h"
#include "engine/Container/SignalBus.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

std::string told;
std::string Told() {
    // Reading also empties the string, so a check sees what was written since the last call.
    // Stores made by other tests write here too, which is why the first test starts by discarding
    // the text.
    return std::exchange(told, {});
}

struct Settings {
    int price = 5;
};

class IFilter {
public:
    virtual ~IFilter() = default;
    virtual bool Allows(const std::string& text) const = 0;
};

class Store {
public:
    // The price is copied when the store is made, so a later change of the settings does not reach
    // it.
    explicit Store(const Settings& settings) : price(settings.price) { told += "store "; }
    ~Store() { told += "~store "; }
    int price;
};

class Filter : public IFilter, public Initializable, public Disposable {
public:
    // The unnamed Store is not used; asking for it makes the container build the store before the
    // filter.
    explicit Filter(Store&) { told += "filter "; }
    ~Filter() override { told += "~filter "; }
    void Initialize() override { told += "initialize "; }
    void Dispose() override { told += "dispose "; }
    bool Allows(const std::string& text) const override { return text != "bad"; }
};

class Command {
public:
    explicit Command(Store& store) : store(store) {}
    Store& store;
    int runs = 0;
};

class Heart : public Tickable {
public:
    void Tick() override { beats++; }
    int beats = 0;
};

// Asks for one of each kind.
class Shop {
public:
    // The forms of the parameters matter: a reference has to be bound, a pointer may come as null,
    // as heart does in the test below, and a shared_ptr takes a service that is made anew.
    Shop(Settings& own, Store& store, const IFilter& filter, Heart* heart, std::shared_ptr<Command> command)
        : own(own), store(store), filter(filter), heart(heart), command(std::move(command)) {}
    Settings& own;
    Store& store;
    const IFilter& filter;
    Heart* heart;
    std::shared_ptr<Command> command;
};

// Hen and Egg need each other in their constructors, so neither can be made first.
class Hen;
class Egg {
public:
    explicit Egg(Hen&) {}
};
class Hen {
public:
    explicit Hen(Egg&) {}
};

struct Mission {
    // The name and the steps come from the caller of Make, and the store from the container.
    Mission(std::string name, int steps, Store& store) : name(std::move(name)), steps(steps), store(store) {}
    std::string name;
    int steps;
    Store& store;
};

class Card : public Component {
    DESCRIBED(Card, Component)
public:
    Store* store = nullptr;
    Heart* heart = nullptr;
    std::shared_ptr<Command> command;
    // OnCreated copies price into priceWhenCreated, so the second value shows whether injection
    // had run before the hook.
    int price = 0, priceWhenCreated = 0;

protected:
    // The container provides the arguments, as for a constructor. With Settings and Store both at
    // 5, the price becomes 10.
    void SetPrices(const Settings& settings, Store& own) { price = settings.price + own.price; }
    void OnCreated() override { priceWhenCreated = price; }
};
DESCRIBE(Card) {
    Inject(&Self::store, &Self::command, &Self::SetPrices);
    InjectOptional(&Self::heart);
}

// Its own description is empty, so what it receives is what Card's description asks for.
class BigCard : public Card {
    DESCRIBED(BigCard, Card)
};
DESCRIBE(BigCard) {}

struct Changed {
    int amount;
};

}

TEST(Container, HandsOutWhatConstructorsAskFor) {
    Told();
    Settings shared, own{9};
    {
        // The inner block ends the container's life before the last check, so that the teardown
        // can be read from the string.
        Container container;
        container.Instance(shared);
        container.Single<Shop>(own);
        container.Single<Store>();
        container.Single<Filter>().OnlyAs<IFilter>();
        container.Transient<Command>();
        container.Build();
        // Shop is bound first but writes nothing. The filter needs the store, so the store is made
        // before it, and Initialize runs after both constructors.
        EXPECT_EQ(Told(), "store filter initialize ");

        Shop& shop = container.Get<Shop>();
        EXPECT_EQ(&shop.own, &own); // given arguments stand before what is bound
        // The 9 was given to Shop alone; the store gets the bound settings with their 5.
        EXPECT_EQ(shop.store.price, 5);
        EXPECT_EQ(&shop.store, &container.Get<Store>());
        EXPECT_FALSE(shop.filter.Allows("bad"));
        EXPECT_EQ(shop.heart, nullptr);
        EXPECT_NE(shop.command, container.Share<Command>());
        EXPECT_EQ(&shop.command->store, &shop.store);
        // OnlyAs hides the service under its own type, and Find answers with null where Get would
        // throw.
        EXPECT_EQ(container.Find<Filter>(), nullptr);
        const std::unique_ptr<Mission> mission = container.Make<Mission>("Beat levels", 3);
        EXPECT_EQ(mission->steps, 3);
        EXPECT_EQ(&mission->store, &shop.store);
        // Drops whatever was written so far, so that the check after the block sees the teardown
        // alone.
        Told();
    }
    // Dispose runs while the services still exist. Then they go in the reverse order of their
    // making, as the filter was built with the store.
    EXPECT_EQ(Told(), "dispose ~filter ~store ");
}

TEST(Container, MistakesAreNamed) {
    Settings settings;
    Container container;
    container.Single<Hen>();
    container.Single<Egg>();
    container.Single<Store>();
    container.Transient<Command>();
    // Returns an empty string if nothing is thrown, which matches none of the expected messages.
    const auto message = [](const auto& call) -> std::string {
        try {
            call();
        } catch (const ContainerError& error) {
            return error.what();
        }
        return "";
    };
    const std::string scope = "(anonymous namespace)::";
    EXPECT_EQ(message([&] { container.Get<Hen>(); }),
              scope + "Hen is asked for before the container is built");
    // Build does not throw here, although Hen and Egg form a circle and Settings is not bound; the
    // mistakes come out when Get asks for the services.
    container.Build();
    EXPECT_EQ(message([&] { container.Get<Hen>(); }),
              "Services need each other: " + scope + "Hen needs " + scope + "Egg needs " + scope + "Hen");
    EXPECT_EQ(message([&] { container.Get<Store>(); }),
              "Nothing is bound for " + scope + "Settings, needed by " + scope + "Store");
    EXPECT_EQ(message([&] { container.Get<Command>(); }),
              scope + "Command is made anew for each that asks: take it as std::shared_ptr<" + scope +
                  "Command>");
    EXPECT_EQ(message([&] { container.Build(); }), "The container is built only once");
    EXPECT_EQ(message([&] { container.Instance(settings); }),
              "The container is built, " + scope + "Settings comes too late");
}

TEST(Container, InjectsCopiesAndScenesBeforeTheirHooks) {
    Assets::AddFile("templates/Card.json", R"({ "name": "Card", "components": { "BigCard": {} } })");
    // The card sits below an inactive object, so injection has to reach inactive parts of a scene
    // as well.
    Assets::AddFile("scenes/Shop.json", R"({ "objects": [{ "name": "Panel", "active": false,
        "children": [{ "name": "First", "components": { "Card": {} } }] }] })");
    Settings settings;
    Container& container = Container::App();
    container.Instance(settings);
    container.Single<Store>();
    container.Single<Heart>();
    container.Transient<Command>();
    container.Build();

    Card* made = Instantiate(*Assets::Template("Card"))->GetComponent<Card>();
    // The 10 is 5 from the settings and 5 from the store. Seen in OnCreated, it proves that the
    // services came before the hook.
    EXPECT_EQ(made->priceWhenCreated, 10);
    EXPECT_EQ(made->store, &container.Get<Store>());
    EXPECT_NE(made->command, Instantiate(*Assets::Template("Card"))->GetComponent<Card>()->command);

    Scenes::Load("Shop", LoadMode::Single);
    World::Steps(3);
    // The true includes inactive objects, without which this card would not be found. Other cards
    // may come first in the list, so the last one is taken and its name checked.
    Card* inScene = World::FindAll<Card>(true).back();
    EXPECT_EQ(inScene->Name(), "First");
    // Three steps of the world give three beats, so the container ticks the heart once in each
    // step.
    EXPECT_EQ(inScene->heart->beats, 3);
    EXPECT_EQ(inScene->price, 10);
}

TEST(Container, AComponentWithoutItsServicesIsReported) {
    Container container;
    EXPECT_EQ(container.Missing(BigCard::StaticType).size(), 4u); // known before anything is made
    container.Build();
    LogCapture log;
    // The object is made by hand and then passed to this container, which logs what is missing and
    // does not throw.
    Card* card = SceneObject::Create("Card")->AddComponent<Card>();
    container.Inject(card->Owner());
    ASSERT_EQ(log.Lines().size(), 3u); // the heart is optional
    EXPECT_EQ(
        log.Lines()[0].text,
        "Card: Nothing is bound for (anonymous namespace)::Store, needed by (anonymous namespace).Card");
}

TEST(SignalBus, ReachesSubscribersOnceDeclared) {
    SignalBus bus;
    bus.Declare<Changed>();
    int sum = 0;
    // Nobody has subscribed yet, so this 1 must not show up in the sum later.
    bus.Fire(Changed{1});
    SceneObject* owner = SceneObject::Create("owner");
    const ListenerId id = bus.On<Changed>().Add([&](const Changed& signal) { sum += signal.amount; });
    bus.On<Changed>().Add(*owner, [&](const Changed& signal) { sum += signal.amount * 100; });
    bus.Fire(Changed{2});
    // Both listeners heard the 2: one adds 2, the other 200.
    EXPECT_EQ(sum, 202);
    owner->Destroy();
    // The id belongs to no listener, so nothing may be removed. With the owner destroyed, the 3
    // reaches the first listener alone: 202 + 3 = 205.
    bus.On<Changed>().Remove(id + 1000);
    bus.TryFire(Changed{3});
    EXPECT_EQ(sum, 205);

    LogCapture log;
    // TryFire passes over an undeclared signal in silence, while Fire logs it.
    bus.TryFire(Settings());
    EXPECT_EQ(log.Lines().size(), 0u);
    bus.Fire(Settings());
    EXPECT_EQ(log.Count("The signal (anonymous namespace)::Settings is not declared"), 1);
}
