// A window's click handler: pOnButtonClick = Bind(this, &AquaShop::OnButtonClick). The method, or a lambda,
// takes the window, or the window and an integer. Unset, it does nothing; it may be replaced while it runs.
#pragma once

#include <concepts>
#include <functional>
#include <utility>

class WinG;

class WinClick {
public:
    WinClick() = default;
    WinClick(std::nullptr_t) {}
    template <std::invocable<WinG*, int> F>
    WinClick(F handler) : call(std::move(handler)) {}
    template <std::invocable<WinG*> F>
    requires(!std::same_as<F, WinClick>) WinClick(F handler)
        : call([handler = std::move(handler)](WinG* win, int) { handler(win); }) {}

    void operator()(WinG* win, int lParam = 0) const {
        const auto running = call;  // the handler may clear or replace it
        if (running) running(win, lParam);
    }
    explicit operator bool() const { return bool(call); }

private:
    std::function<void(WinG*, int)> call;
};
