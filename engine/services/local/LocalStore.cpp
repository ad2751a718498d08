/*
 * Plays an app store whose purchases last in the profile folder. `Buy` shows a note, then either
 * posts a failure or adds a purchase, saves and reports it; it stays unfinished until `Confirm`.
 * `Open` must come first, as without products nothing can be sold, reported or confirmed. `Save`
 * also renews the receipts in `products`, so it has to run after each change of `purchases` and
 * before a report.
 */
#include "engine/services/local/LocalStore.h"

#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/device/Files.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "engine/services/StoreReceipt.h"
#include "engine/services/local/LocalSettings.h"
#include "engine/ui/Image.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"

namespace engine {
namespace {

bool Contains(const std::vector<std::string>& list, const std::string& text) {
    return std::find(list.begin(), list.end(), text) != list.end();
}

/// Says what it is for as long as a purchase takes, above everything else.
Task<> ShowStandInNote(double seconds) {
    constexpr int aboveEverything = 1000;
    const Ref<SceneObject> screen = &Screen::Create("LocalStore", aboveEverything).GetObject();
    UiRect& note = UiRect::Create("note", *screen);
    note.Pin({0.5f, 0}, {0, 160}, {920, 160});
    note.GetObject().AddComponent<Image>().style = "toast";
    UiRect& words = UiRect::Create("text", note.GetObject());
    words.Fill();
    words.GetObject().AddComponent<Text>().text = "A stand-in for the store. It takes only play money.";
    // Unscaled, so the note also goes away while game time stands still.
    co_await Delay(seconds, TimeKind::Unscaled);
    // The screen may have been destroyed during the wait.
    if (screen) Destroy(screen.Get());
}

} // namespace

LocalStore::LocalStore() : settings(ReadServiceSettings<Settings>("store.json")) {
    // Without a profile `file` stays empty, and purchases live only in memory.
    if (App::Current().Profile().empty()) return;
    file = App::Current().Profile() / "purchases.json";
    try {
        std::optional<std::string> text = ReadFile(file);
        if (text) ReadJson(*text, purchases);
    } catch (const std::exception& error) {
        // The unreadable file is put aside, as the next `Save` would replace it.
        Log::Error("The purchases can't be read and are kept as {}: {}", KeepAside(file).string(), error.what());
    }
    // A restart counts as payment for deferred purchases, so the next `Open` reports them with a
    // receipt.
    for (Purchase& purchase : purchases) purchase.isDeferred = false;
}

Task<> LocalStore::Open(std::vector<StoreProduct> wanted) {
    co_await NextFrame();
    // Products left out here are later refused as `ProductUnavailable`.
    std::erase_if(wanted, [this](const StoreProduct& product) { return Contains(settings.notSold, product.id); });
    products = std::move(wanted);
    isOpen = true;
    Save();
    Start(ReportUnfinished());
}

Task<> LocalStore::ReportUnfinished() {
    co_await NextFrame();
    // The ids are gathered first, because a listener may confirm a purchase and so change the list
    // that is being walked.
    std::vector<std::string> unfinished;
    for (const Purchase& purchase : purchases) {
        if (!purchase.isConfirmed) unfinished.push_back(purchase.product);
    }
    for (const std::string& id : unfinished) Report(id);
}

// The pointer leads into `products` and is good only until `Open` replaces them.
const StoreProduct* LocalStore::Find(const std::string& id) const {
    auto found = std::find_if(products.begin(), products.end(), [&](const auto& product) { return product.id == id; });
    return found == products.end() ? nullptr : &*found;
}

const LocalStore::Purchase* LocalStore::FindPurchase(const std::string& id) const {
    for (const Purchase& purchase : purchases) {
        if (purchase.product == id) return &purchase;
    }
    return nullptr;
}

LocalStore::Purchase* LocalStore::FindPurchase(const std::string& id) {
    return const_cast<Purchase*>(std::as_const(*this).FindPurchase(id));
}

void LocalStore::Buy(const std::string& id, const std::string& buyer) {
    asked.push_back("buy " + id);
    Start(Finish(id, buyer));
}

Task<> LocalStore::Finish(std::string id, std::string buyer) {
    co_await ShowStandInNote(settings.seconds);
    // Judged after the note, by the state at that time. If the same product is bought twice in
    // quick succession, the first purchase is in the list by then and the second fails as
    // `AlreadyPending`.
    if (std::optional<PurchaseFailure> failure = Refusal(id)) {
        const StoreProduct* product = Find(id);
        // An unknown product is reported as a record with nothing but its id.
        onFailed.Post(product ? StoreProduct(*product) : StoreProduct{.id = id}, *failure, "The store refused " + id);
        co_return;
    }
    purchases.push_back({.order = ToHex(RandomBytes(12)),
                         .product = id,
                         .buyer = buyer,
                         .isDeferred = Contains(settings.deferred, id)});
    // Saved before it is reported, so that listeners get the receipt and the purchase is already
    // on disk.
    Save();
    Report(id);
}

std::optional<PurchaseFailure> LocalStore::Refusal(const std::string& id) const {
    if (!isOpen) return PurchaseFailure::StoreUnavailable;
    if (!Find(id)) return PurchaseFailure::ProductUnavailable;
    // A former purchase goes before the failures from the settings. `Confirm` erases consumables,
    // so `Duplicate` is for the other kinds.
    if (const Purchase* former = FindPurchase(id)) {
        return former->isConfirmed ? PurchaseFailure::Duplicate : PurchaseFailure::AlreadyPending;
    }
    auto failure = settings.failures.find(id);
    return failure == settings.failures.end() ? std::nullopt : std::optional(failure->second);
}

bool LocalStore::IsDeferred(const std::string& id) const {
    const Purchase* purchase = FindPurchase(id);
    return purchase && purchase->isDeferred;
}

void LocalStore::PayDeferred(const std::string& id) {
    // Also ends here for an unknown or already paid purchase, so none is reported twice as paid
    // and the search below finds one.
    if (!IsDeferred(id)) return;
    FindPurchase(id)->isDeferred = false;
    Save();
    Report(id);
}

void LocalStore::Confirm(const std::string& id) {
    asked.push_back("confirm " + id);
    Purchase* purchase = FindPurchase(id);
    const StoreProduct* product = Find(id);
    // The product is needed for its kind; before `Open` there is none, and the purchase stays
    // unfinished.
    if (!purchase || purchase->isDeferred || !product) return;
    // The pointer must not be used after the erasing below.
    purchase->isConfirmed = true;
    // What is used up can be bought again.
    if (product->kind == ProductKind::Consumable)
        std::erase_if(purchases, [&](auto& each) { return each.product == id; });
    Save();
}

void LocalStore::Report(const std::string& id) {
    // A copy: a listener may open the store anew.
    if (const StoreProduct* product = Find(id)) onPurchased.Post(StoreProduct(*product));
}

// Works out buyer and receipt anew for each product, then writes all purchases. A deferred
// purchase has a buyer but no receipt; a consumable that was confirmed loses both.
void LocalStore::Save() {
    for (StoreProduct& product : products) {
        const Purchase* purchase = FindPurchase(product.id);
        bool isPaid = purchase && !purchase->isDeferred;
        product.buyer = purchase ? purchase->buyer : "";
        product.receipt = isPaid ? StoreReceipt{purchase->order, product.id}.Sign(settings.receiptKey) : "";
    }
    if (!file.empty()) ReplaceFile(file, ToJson(purchases));
}

} // namespace engine
