// The pages that the game opens in the browser when a player can't go on.
#include "localserver/Routes.h"

namespace localserver {
namespace {

Answer ShowBanAppeal(Call&) {
    return Page("Ban appeal", "<p>Only the owner of this server can let a banned account in again.</p>"
                              "<p>Tell them your name in the game and why they should.</p>");
}

Answer ShowUpdate(Call&) {
    return Page("A new version of Nimbara",
                "<p>Close the game, fetch its newest version with <b>git pull</b> and start it with <b>./play</b>.</p>"
                "<p>Your saved game stays.</p>");
}

constexpr Route helpRoutes[]{
    {"GET", "ban-appeal", ShowBanAppeal, Caller::Anyone},
    {"GET", "update", ShowUpdate, Caller::Anyone},
};

} // namespace

Family HelpFamily() {
    return {.routes = helpRoutes};
}

} // namespace localserver
