#pragma once
#include "app/Feed/Swiping/SwipeInputListeners.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "engine/UI/Question.h"

namespace Snorb {

// Brings a feed's items page by page. Exactly one of the two is called, now or later.
template <class T>
class ISocialSwipeFeedProvider {
public:
    using Callback = std::function<void(std::vector<T>)>;
    using ErrorCallback = std::function<void(const std::string&)>;

    virtual ~ISocialSwipeFeedProvider() = default;
    virtual void GetData(int count, Callback callback, ErrorCallback errorCallback) = 0;
};

template <class T>
class SocialSwipeFeedElement : public Component {
public:
    virtual void SetData(const T& item) = 0;
};

// Elements that have scrolled far away wait here to be used again.
template <class Element>
class SocialSwipeFeedElementPool {
public:
    Element& Create(const Element& source, SceneObject& parent) {
        if (_elements.empty()) _elements.push_back(Instantiate(source, &parent));
        Element& element = *_elements.front();
        _elements.erase(_elements.begin());
        element.Owner().SetActive(true);
        element.Owner().SetAsLastSibling();
        return element;
    }

    void Destroy(Element& element) {
        element.Owner().SetActive(false);
        _elements.push_back(&element);
    }

private:
    std::vector<Ref<Element>> _elements;
};

// A feed that shows one item at a time and follows the finger to the next or the one before. It asks for more before the
// player runs out, and forgets what lies far behind. Switched off and on again it stands where it stood.
template <class Element, class Item>
class SocialSwipeFeedList : public Component {
public:
    static constexpr int PAGE_SIZE = 10, ACTIVE_ELEMENTS_SIZE = 10, LOAD_INTERVAL = 5;

    // Of the item on screen among those that are kept; one past the last while the next page is awaited.
    int CurrentDataIndex() const { return _currentDataIndex; }
    Element* CurrentElement() const {
        return _currentDataIndex < Count() ? _elements[size_t(_currentDataIndex)].Get() : nullptr;
    }
    int Count() const { return int(_elements.size()); }
    bool IsAwaitingFirstPage() const { return _isLoading && _elements.empty(); }

protected:
    virtual ISocialSwipeFeedProvider<Item>& GetProvider() = 0;
    virtual ISocialSwipeFeedInputListener* GetInputListener() = 0;
    virtual int ItemsInAPage() const { return PAGE_SIZE; }
    virtual void OnElementsCreated() {}
    virtual void OnSwiped() {}
    virtual void OnDataError(const std::string& message) { Log::Error(message); }

    void OnEnabled() override {
        GetInputListener()->OnSwipeForward.Add(this, &SocialSwipeFeedList::SwipeForward);
        GetInputListener()->OnSwipeBack.Add(this, &SocialSwipeFeedList::SwipeBack);
        if (_elements.empty()) LoadData();
    }

    void OnDisabled() override {
        if (GetInputListener() == nullptr) return;
        GetInputListener()->OnSwipeForward.Remove(this, &SocialSwipeFeedList::SwipeForward);
        GetInputListener()->OnSwipeBack.Remove(this, &SocialSwipeFeedList::SwipeBack);
    }

    void OnLateFrame() override {
        _loadingIndicator->SetActive(_isLoading && CurrentElement() == nullptr);
        const float height = _content->GetRect()->Size().y;
        const float delta = Clamp(GetInputListener()->GetDelta(), -height, height);
        const float share = GetInputListener()->IsDragging() ? 1 : float(Clock::StepSeconds()) * _scrollSpeed;
        for (int index = 0; index < Count(); index++) {
            UIRect& rect = *_elements[size_t(index)]->Owner().GetRect();
            const float target = delta + height * float(_currentDataIndex - index);
            const float y = Lerp(rect.AnchoredPosition().y, target, share);
            rect.SetAnchoredPosition({0, std::abs(target - y) < 0.5f ? target : y});
        }
    }

    // A page that is still on its way is not wanted any more.
    void Clear() {
        for (Element* element : std::exchange(_elements, {})) element->Owner().Destroy();
        _currentDataIndex = 0;
        _isLoading = false;
        Question nothing(*this);
    }

    float _scrollSpeed = 10;
    Ref<SceneObject> _loadingIndicator, _content;
    Ref<Element> _elementTemplate; // it fills its parent
    std::vector<Ref<Element>> _elements;

private:
    void SwipeForward() {
        _currentDataIndex = std::min(_currentDataIndex + 1, Count());
        for (; _currentDataIndex >= ACTIVE_ELEMENTS_SIZE; _currentDataIndex--) {
            _elementPool.Destroy(*_elements.front());
            _elements.erase(_elements.begin());
        }
        if (Count() - _currentDataIndex < LOAD_INTERVAL) LoadData();
        OnSwiped();
    }

    void SwipeBack() {
        _currentDataIndex = std::max(_currentDataIndex - 1, 0);
        OnSwiped();
    }

    void LoadData() {
        if (std::exchange(_isLoading, true)) return;
        const auto answered = [this, asked = Question(*this)] {
            return !asked.IsOver() && std::exchange(_isLoading, false);
        };
        GetProvider().GetData(
            ItemsInAPage(),
            [this, answered](std::vector<Item> items) {
                if (answered()) CreateElements(items);
            },
            [this, answered](const std::string& message) {
                if (answered()) OnDataError(message);
            });
    }

    void CreateElements(const std::vector<Item>& items) {
        for (const Item& item : items) {
            Element& element = _elementPool.Create(*_elementTemplate, *_content);
            element.SetData(item);
            element.Owner().GetRect()->SetAnchoredPosition({0, -_content->GetRect()->Size().y});
            _elements.push_back(&element);
        }
        OnElementsCreated();
    }

    SocialSwipeFeedElementPool<Element> _elementPool;
    int _currentDataIndex = 0;
    bool _isLoading = false;
};

}
