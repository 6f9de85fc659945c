#pragma once
#include "engine/Container/Container.h"
#include "engine/Scene/World.h"

namespace Engine {

// Makes injected copies of templates that carry a T: what a service or dialog takes that fills a list with
// cards.
//   DESCRIBE(WishlistDialog) { Inject(&Self::_cards); }    // TemplateFactory<WishlistCard> _cards;
//   WishlistCard* card = _cards.Create(*_cardTemplate, {.parent = &_list->Owner()});
template <class T>
class TemplateFactory {
public:
    TemplateFactory() = default;
    explicit TemplateFactory(Container& container) : _container(&container) {}

    // None when the template has no T. A factory that nobody injected makes plain copies.
    T* Create(const SceneObject& source, const CopyOptions& options = {}) const {
        SceneObject* copy =
            _container != nullptr ? _container->Instantiate(source, options) : Instantiate(source, options);
        return copy != nullptr ? copy->GetComponentInChildren<T>(true) : nullptr;
    }
    T* Create(const Component& source, const CopyOptions& options = {}) const {
        return Create(source.Owner(), options);
    }

private:
    Container* _container = nullptr;
};

}
