/*
 * Puts a local recording server in the place of the game server, so that a test can lay out the
 * answer and read what was sent. The constructor exchanges the handler's client and session, and
 * the destructor puts the former connection back, so the handler must exist before and after. An
 * answer holds until the next Answer or Refuse.
 */
#pragma once
#include "common/Cloud/WireText.h"
#include "server_client/Handler/NakamaHandler.h"
#include "tests/engine/Net/Network.h"

// While it lives, the signed-in player's calls go to a server that answers what the test has laid out.
class ScriptedServer {
public:
    ScriptedServer() {
        Connection().SetClient(
            QuorNakama::ServerClient::Create({"http", "127.0.0.1", _server.listener.Port()}),
            Connection().Socket());
        // {"uid":"u-1","usn":"ada","exp":4102444800}, which needs no renewal
        const std::string token = "e30.eyJ1aWQiOiJ1LTEiLCJ1c24iOiJhZGEiLCJleHAiOjQxMDI0NDQ4MDB9.c2ln";
        Connection().Session = std::make_shared<QuorNakama::ServerSession>(token, token);
    }
    ~ScriptedServer() { Connection() = _before; }

    void Answer(const std::string& payload) {
        _server.answer = {200, Common::Wire::ObjectOf({{"payload", payload}}).ToText()};
    }
    void Refuse() { _server.answer = {400, R"({"code":3,"message":"No"})"}; }
    // "ADDRESS PAYLOAD"
    std::string LastCall() const {
        // Needs at least one request. The body is a JSON string that itself holds JSON, so parsing
        // it once gives the payload as it was written.
        const Engine::HttpRequest& call = _server.requests.back();
        return call.url + " " + Engine::Json::Parse(call.body).AsText();
    }
    std::vector<std::string> PayloadsOf(std::string_view call) const {
        std::vector<std::string> payloads;
        for (const Engine::HttpRequest& request : _server.requests) {
            if (request.url.find(call) != request.url.npos)
                payloads.push_back(Engine::Json::Parse(request.body).AsText());
        }
        return payloads;
    }

private:
    static QuorNakama::NakamaGameConnection& Connection() {
        return QuorNakama::NakamaHandler::Instance()->Connection();
    }

    RecordingServer _server;
    // Copied before the constructor's body runs, so it still has the connection that was in use.
    QuorNakama::NakamaGameConnection _before = Connection();
};
