// Stand-ins for the two places in a browser where players pay: the payment page and the maker's marketplace.
#include "engine/data/Letters.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "localserver/Belongings.h"
#include "localserver/Routes.h"
#include "localserver/Shop.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

/// An order for the payment page. Its id is random, since whoever knows it may pay.
struct Payment {
    std::string id;
    std::int32_t user_id = 0;
    std::string bundle_id;
    std::int64_t since = 0; // Unix seconds
    bool is_paid = false;
    REFLECT(Payment, id, user_id, bundle_id, since, is_paid)

    static constexpr std::string_view table = "payments";
    const std::string& Key() const { return id; }
};

Answer StandInPage(std::string_view title, std::string_view body) {
    return Page(title, fmt::format("<p>This page is a stand-in. It takes only play money.</p>{}", body));
}

std::string AddressOf(const Call& call, std::string_view path) {
    const std::string* host = call.request.headers.Find("Host");
    return fmt::format("http://{}/{}", host ? *host : "127.0.0.1", path);
}

// The payment page

/// Who asks for a page again gets the same order, so that it can't be paid twice.
const Payment& OpenPaymentFor(Call& call, const std::string& bundle) {
    for (const Payment& payment : call.world.Where<&Payment::user_id>(call.playerId)) {
        if (payment.bundle_id != bundle || payment.is_paid) continue;
        call.world.Edit(payment).since = World::Now();
        return payment;
    }
    return call.world.Add(
        Payment{.id = ToHex(RandomBytes(16)), .user_id = call.playerId, .bundle_id = bundle, .since = World::Now()});
}

Answer BeginPayment(Call& call) {
    CheckTakesPlayMoney(call.world);
    const ShopBundleDataModel bundle = BundleOnSale(call, call.Get<std::string>("bundle_id"));
    if (!ToLower(bundle.Id).starts_with("razer") || bundle.Price <= 0) throw Refusal("This is not sold here");
    const std::string id = OpenPaymentFor(call, bundle.Id).id;
    return Data(RazerBuyModel{.id = call.world.NewId(),
                              .bundle_id = bundle.Id,
                              .source = "RAZER",
                              .transaction_id = id,
                              .user_id = std::to_string(call.playerId),
                              .extra_data = {AddressOf(call, "pay/" + id)}});
}

/// From here on the request counts as the buyer's.
const Payment& PaymentOfPage(Call& call) {
    const Payment* payment = call.world.Find<Payment>(call.places[0]);
    if (!payment) throw Refusal("There is no such order", 404);
    call.playerId = payment->user_id;
    return *payment;
}

Answer ShowPaid() {
    return StandInPage("Paid", "<p>Thank you! Go back to the game.</p>");
}

Answer ShowPayment(Call& call) {
    const Payment& payment = PaymentOfPage(call);
    if (payment.is_paid) return ShowPaid();
    const ShopBundleDataModel bundle = BundleOnSale(call, payment.bundle_id);
    return StandInPage(EscapeHtml(bundle.Name),
                       fmt::format(R"(<form method="post"><button>Pay {:.2f} USD</button></form>)", bundle.Price));
}

/// Grants at once, so that the goods arrive even if the game never asks.
Answer TakePayment(Call& call) {
    const Payment& payment = PaymentOfPage(call);
    if (payment.is_paid) return ShowPaid();
    CheckTakesPlayMoney(call.world);
    GrantBundle(call, BundleOnSale(call, payment.bundle_id), "RAZER", payment.id);
    call.world.Edit(payment).is_paid = true;
    return ShowPaid();
}

Answer CheckPayment(Call& call) {
    const Payment* payment = call.world.Find<Payment>(call.request.Query("referenceId"));
    if (!payment || payment->user_id != call.playerId) throw Refusal("There is no such order", 404);
    return Data(RazerVerifyModel{payment->is_paid ? payment->bundle_id : ""});
}

void DropOldPayments(World& world) {
    for (const Payment& payment : world.All<Payment>()) {
        if (payment.since + week * day < World::Now()) world.Remove(payment);
    }
}

// The marketplace

const Listing& ListingOf(const World& world, std::string_view id) {
    for (const Listing& listing : world.GetOffers().shop.listings) {
        if (listing.listing.id == id) return listing;
    }
    throw Refusal("There is no such listing", 404);
}

Answer GetListing(Call& call) {
    return Whole(ListingOf(call.world, call.places[0]).listing);
}

Answer GetGoods(Call& call) {
    return Whole(ListingOf(call.world, call.places[0]).goods);
}

Answer ShowMarketplace(Call& call) {
    std::string buttons;
    for (const auto& [listing, goods] : call.world.GetOffers().shop.listings) {
        buttons += fmt::format(R"(<button name="listing" value="{}">{} for {:g} tokens</button>)",
                               EscapeHtml(listing.id), EscapeHtml(goods.name), listing.amount / 1e18);
    }
    return StandInPage("Marketplace", fmt::format(R"(<form method="post">{}</form>)", buttons));
}

/// The form comes back to the page's own address, which names the buyer.
Answer BuyListing(Call& call) {
    CheckTakesPlayMoney(call.world);
    const std::string makerId = call.request.Query("kovex_id");
    const Account* buyer = makerId.empty() ? nullptr : call.world.FindBy<&Account::MakerId>(makerId);
    if (!buyer) throw Refusal("Nobody plays with this account", 404);
    const auto& [listing, goods] = ListingOf(call.world, HttpRequest{.url = "?" + call.request.body}.Query("listing"));
    for (const KovexShopItemData& item : goods.datas) {
        Give(call.world, call.world.Edit(*buyer), Thing{.id = ContentId(item.item_id), .amount = item.amount});
    }
    const std::string id = PercentEncode(listing.id);
    return Redirect(
        fmt::format("nimbara://buy_pack?listingId={}&tokenUri={}", id, PercentEncode(AddressOf(call, "token/" + id))));
}

constexpr Route paymentRoutes[]{
    {"POST", "v1/shop/buy-razer", BeginPayment},
    {"GET", "v1/shop/verify-razer-receipt", CheckPayment},
    {"GET", "pay/{}", ShowPayment, Caller::Anyone},
    {"POST", "pay/{}", TakePayment, Caller::Anyone},
    {"GET", "wallet/marketplace", ShowMarketplace, Caller::Anyone},
    {"POST", "wallet/marketplace", BuyListing, Caller::Anyone},
    {"GET", "hub/v1/marketplace/listing/{}", GetListing, Caller::Anyone},
    {"GET", "token/{}", GetGoods, Caller::Anyone},
};

} // namespace

Family PaymentFamily() {
    return {.routes = paymentRoutes, .tidy = DropOldPayments};
}

} // namespace localserver
