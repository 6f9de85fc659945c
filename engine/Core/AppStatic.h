#pragma once
#include <utility>

namespace Engine {

// Base of every static of the running app. All of them stand in one list, so that one call makes the process as
// good as new: a test starts the app many times in one process and must see nothing of the run before.
class AppStaticBase {
public:
    static void ResetAll();

protected:
    AppStaticBase();
    ~AppStaticBase() = default;
    AppStaticBase(const AppStaticBase&) = delete;
    AppStaticBase& operator=(const AppStaticBase&) = delete;

private:
    virtual void Reset() = 0;
    AppStaticBase* _next;
};

// A static that ends with the run of the app:  static inline AppStatic<int> _count;
// A start value other than T{} is made by a function:  AppStatic<int> _lives{[] { return 5; }};
template <class T>
class AppStatic final : public AppStaticBase {
public:
    using Maker = T (*)();

    AppStatic() : AppStatic([] { return T{}; }) {}
    explicit AppStatic(Maker make) : _make(make), _value(make()) {}

    T& operator*() { return _value; }
    const T& operator*() const { return _value; }
    T* operator->() { return &_value; }
    const T* operator->() const { return &_value; }

private:
    void Reset() override { _value = _make(); }

    Maker _make;
    T _value;
};

}
