/*
 * Adds tables, network objects and a session to the phone, so that tests can feed server messages
 * to the client without a connection.
 */
#pragma once

#include "data/session/Session.h"
#include "data/tables/Load.h"
#include "protocol/Codec.h"
#include "protocol/Net.h"
#include "sdk/TestPhone.h"

#include "account.pb.h"

// A logged-in player on the phone: user 7 with 500 diamonds.
struct TestSession : TestPhone {
    korvale::GameTables tables;
    korvale::NetHost host;
    korvale::SocketManager sockets{host};
    korvale::ProtocolManager protocol{sockets, host};
    korvale::Net net{protocol};
    korvale::Session session{state()};

    // Passes a message of the server to the client.
    void push(int code, korvale::Message&& message) {
        // The message is really packed and decoded again, so it passes through the same framing as
        // one from a socket.
        korvale::PackageOut package(code);
        package.writeText(korvale::encodeBody(message));
        package.pack();
        korvale::FrameDecoder decoder;
        decoder.add(package.span());
        auto frame = decoder.next();
        protocol.handlePackage(code, *frame);
    }

private:
    // Static, because it is called while the members are still being initialised.
    static wire::EnterGameRspMsg state() {
        wire::EnterGameRspMsg state;
        state.mutable_user()->set_user_id(7);
        state.mutable_user()->set_nickname("梅西");
        auto& diamonds = *state.add_prop_bag();
        diamonds.set_id(korvale::goods::Diamonds);
        diamonds.set_num(500);
        return state;
    }
};
