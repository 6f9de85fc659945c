/*
 * Drives the start-up flow to three stops to show: the age question, the privacy notice and the
 * notice on purchases.
 */
#include "app/Debug/MadeUpPlayer.h"

namespace Snorb {

SHOWCASE(AgeQuestion) {
    driver.Wait("AgeQuestion");
}

SHOWCASE(Privacy) {
    driver.AddSettings(
        R"({"links": {"privacyPolicy": "https://example.org/privacy", "termsOfService": "https://example.org/terms"}})");
    GiveAge(driver, 30);
    driver.Wait("Privacy");
}

SHOWCASE(PurchaseNotice) {
    GiveAge(driver, 8);
    driver.Tap("Privacy/Continue");
    driver.Wait("PurchaseNotice");
}

}
