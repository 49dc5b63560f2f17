/*
 * Opens the addresses by which a session begins, is renewed and ends. Signing in and refreshing go
 * to `signIns`, and signing out also tells `sessions` to drop what belonged to it. Somebody
 * already signed in can get a ticket here. The page for choosing an account signs in by a request
 * of its own, then passes the session on or shows a link, and the relay answers whatever lies
 * below its own address.
 */
#include "server/accounts/browser_relay.h"
#include "server/addresses/groups.h"
#include "server/addresses/replies.h"
#include "server/sessions/sessions.h"
#include "wire/addresses.h"
#include "wire/packet.h"

namespace server {

namespace {

// Stands in for the page on which a browser asks who is signing in. Its tokens are good only where test names are.
constexpr const char* Page = R"(<!doctype html><html lang="en"><meta charset="utf-8">
<meta name="viewport" content="width=device-width"><title>Choose an account</title>
<style>body{font:18px sans-serif;max-width:30em;margin:3em auto;padding:0 1em;color:#202124}
button,input{font:inherit;padding:.6em 1em;margin:.2em 0;border:1px solid #dadce0;border-radius:.4em;background:#fff}
button{display:block;width:100%;text-align:left}code{display:block;overflow-wrap:anywhere;background:#f1f3f4;padding:1em}
</style><h1>Choose an account</h1><div id="names"></div>
<form id="other"><input id="name" placeholder="Another name" maxlength="24"></form>
<p id="there" hidden>Signed in. The game goes on by itself.</p>
<div id="done" hidden><p><a id="link">Back to the game</a></p>
<p>If nothing happens, close the game and start it with this address:</p><code id="text"></code></div>
<script>
const asked = new URLSearchParams(location.search), local = new URLSearchParams(location.hash.slice(1));
const state = asked.get("state") || "";
const post = (to, body) => fetch(to, {method: "POST", headers: {"Content-Type": "application/json"}, body: JSON.stringify(body)});
// The game asks the server for the session, or waits for it on a port of this machine.
async function leave(name) {
  const to = asked.get("code") ? "/api/editor-auth/v1085/answer/" + asked.get("code")
                               : "http://127.0.0.1:" + Number(local.get("port")) + "/vrx-editor-token";
  const session = await (await post("/auth/native/google", {idToken: "test:" + name, nonce: ""})).json();
  await post(to, {...session, state: local.get("state") || ""});
  document.getElementById("there").hidden = false;
}
function choose(name) {
  if (asked.get("code") || local.get("port")) return leave(name);
  const link = "vantrelglobal://auth?state=" + encodeURIComponent(state) + "&id_token=" + encodeURIComponent("test:" + name);
  document.getElementById("link").href = link;
  document.getElementById("text").textContent = "./play --link '" + link.replaceAll("'", "%27") + "'";
  document.getElementById("done").hidden = false;
}
for (const name of ["Daniel Brook", "Maya Stone", "rich", "new"]) {
  const button = document.createElement("button");
  button.textContent = name;
  button.onclick = () => choose(name);
  document.getElementById("names").append(button);
}
document.getElementById("other").onsubmit = event => {
  event.preventDefault();
  const name = document.getElementById("name").value.trim();
  if (name) choose(name);
};
</script></html>
)";

} // namespace

void OpenSignIns(Addresses& addresses, SignIns& signIns, Sessions& sessions, BrowserRelay& relay)
{
    using enum Addresses::For;
    // No response means the token was not accepted, and becomes a 401. Otherwise Json chooses the
    // status.
    const auto tell = [](const std::optional<ResponseBody>& response) {
        return response ? Json(*response) : Refuse(401, "invalid_game_token");
    };
    // `tell` is captured by value because it is local: the handler runs when this function is long
    // over, and a reference to it would dangle. `signIns` belongs to the caller and must outlive
    // `addresses`.
    addresses.On("POST", address::SignIn, Anybody, [&signIns, tell](const Request& request, const Identity&) {
        return tell(signIns.Exchange(Body<ExchangeBody>(request)));
    });
    addresses.On("POST", address::RefreshSession, Anybody, [&signIns, tell](const Request& request, const Identity&) {
        return tell(signIns.Refresh(Body<RefreshBody>(request)));
    });
    addresses.On("POST", address::SignOut, Anybody, [&](const Request& request, const Identity&) {
        // The sign-in is ended first, because End's result tells `sessions` what to drop. The
        // reply doesn't depend on that result, so signing out a second time is answered like the
        // first.
        sessions.DropSignIn(signIns.End(Body<RefreshBody>(request)));
        return Reply{200, R"({"ok":true})"};
    });
    // The page is the same for everybody, since its script reads its parameters from the browser's
    // address. A code in the query comes first, then a port in the fragment; with neither, it only
    // shows a link that carries the name as a test token.
    addresses.On("GET", "/test-sign-in", Anybody, [](const Request&, const Identity&) {
        return Reply{200, Page, "text/html"};
    });
    // Both addresses give the same ticket reply. It is made for the identity that asks, and the
    // body isn't looked at. The lifetime told to the phone is the constant of SignIns, so both
    // sides count with one number.
    for (const char* path : {address::TicketAtHome, address::Ticket})
        addresses.On("POST", path, SignedIn, [&](const Request&, const Identity& identity) {
            return Json(WsTicketResponseV85{
                .ok = true, .ticket = signIns.NewTicket(identity), .expiresInMs = SignIns::TicketMs});
        });
    // Everything below the relay's address goes to it for both methods, and it gets the whole
    // request, to tell the cases apart by itself. The identity is not handed on.
    for (const char* method : {"GET", "POST"})
        addresses.OnBelow(method, std::string(BrowserRelay::Address),
                          [&](const Request& request, const Identity&) { return relay.Answer(request); });
}

} // namespace server
