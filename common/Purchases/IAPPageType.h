#pragma once

namespace Common {

// What a purchase has to say to the player, one small dialog each.
enum class IAPPageType {
    Connecting,
    NoInternet,
    NotInitialized,
    Cancelled,
    Failed,
    NotAllowed,
    Deferred,
    Success,
    SignedOutGame // it was paid, and is there once he signs out
};

}
