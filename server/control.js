// Lets tests and play scripts disturb the connection. A command is one line, posted to /control on the game's port:
//
//   delay MILLISECONDS [WHAT]    every message to a game is late; 0 ends it, and brings those that still wait
//   drop COUNT [WHAT]            the next messages to a game never arrive
//   repeat COUNT [WHAT]          the next messages to a game arrive twice
//         WHAT is the name of one message, to a game or from it, or "answer to cs_join_party": all that this request brings
//   cut                          breaks every connection without a word
//   leave                        ends the conversation, but keeps the connection open
//   refuse                       reports an error on the open connection
//   down / up                    breaks every connection and lets nobody in, until "up"
//   hesitate MILLISECONDS        before it lets a new connection in
//   die [COUNT]                  ends like a crash, at once or before it writes or says something for the COUNTth time from now
//   close [REASON]               closes the sessions for good
//   send EVENT [JSON]            any message
//   ask EVENT [JSON]             any message that the game has to acknowledge
//   raw TEXT                     the bare text as one packet
//   datagram TEXT                the bare text on the side channel
//   takeover [JSON]              changes these members of the saved record and sends it to its player
//   clock +3d                    moves the server's time by days, hours (h), minutes (m) or seconds (s); never back
//   share NAME [JSON]            changes what players share, such as offeredLives
//   config [JSON]                what the configuration gateway answers for these keys from now on
//   bundles WHAT COUNT          makes downloads slow, or lets them fail (bundles.js)
//   flood SECONDS EVENT          1,000 messages of 2 KB a second, numbered in "n" from 0
//   note NAME                    as if NAME had been received: "until server heard NAME" in another game's script waits for it
//   forget                       forgets what was received
//
// GET /control tells who is connected and what was received, newest last; ?event=NAME narrows it to one event.
// Only programs on this machine are heard.

import { EventEmitter, once } from 'node:events';
import { setTimeout as pause } from 'node:timers/promises';
import { isLocal, textOf } from './entrance.js';
import { Newest } from './newest.js';

const merge = (into, changes) => {
    for (const [key, value] of Object.entries(changes)) {
        const nested = value && typeof value === 'object' && !Array.isArray(value) && into[key];
        if (nested) merge(into[key], value);
        else into[key] = value;
    }
    return into;
};

export class Control {
    constructor(server) {
        this.server = server;
        this.received = new Newest();
        this.delays = {};
        this.released = new EventEmitter().setMaxListeners(0);  // tells a delay's end by its name
        this.drops = {};
        this.repeats = {};
        this.isDown = false;
        this.hesitation = 0;
        this.deedsLeft = Infinity;
    }

    // Before each deed that somebody may remember
    mayDie() {
        if (--this.deedsLeft <= 0) process.kill(process.pid, 'SIGKILL');
    }

    note(event, body, way = 'session') {
        this.received.add(event, { event, way, body });
    }

    // How the next message travels that goes by one of these names: a function that delivers it.
    wayOf(...names) {
        const take = (table) => {
            const name = names.find((one) => table[one] > 0);
            return name !== undefined && table[name]-- > 0;
        };
        const times = take(this.drops) ? 0 : take(this.repeats) ? 2 : 1;
        const late = names.find((name) => this.delays[name] !== undefined);
        return async (deliver) => {
            if (times > 0 && this.delays[late] > 0) {
                const done = new AbortController();  // ends the one that still waits
                const signal = done.signal;
                await Promise.race([pause(this.delays[late], null, { signal }), once(this.released, late, { signal })]);
                done.abort();
            }
            await Promise.all(Array.from({ length: times }, deliver));
        };
    }

    run(line) {
        const [, name, rest] = line.trim().match(/^(\w+)\s*(.*)$/s) ?? [];
        const command = Object.hasOwn(this.commands, name ?? '') && this.commands[name];
        if (!command) throw new Error(`Unknown command: ${line}`);
        const [, first, more] = rest.match(/^(\S*)\s*(.*)$/s);
        const links = [...this.server.links];
        return command(links, first, more, rest);
    }

    commands = {
        delay: (_, milliseconds, event) => {
            const name = event || '*';
            this.delays[name] = Number(milliseconds);
            if (!this.delays[name]) this.released.emit(name);
        },
        drop: (_, count, event) => { this.drops[event || '*'] = Number(count); },
        repeat: (_, count, event) => { this.repeats[event || '*'] = Number(count); },
        cut: (links) => links.forEach((link) => link.socket.request.socket.destroy()),
        leave: (links) => links.forEach((link) => link.socket.disconnect(false)),
        refuse: (links) => links.forEach((link) => link.socket.conn.write('4{"message":"refused"}')),
        down: (links) => {
            this.isDown = true;
            this.commands.cut(links);
        },
        up: () => { this.isDown = false; },
        hesitate: (_, milliseconds) => { this.hesitation = Number(milliseconds); },
        die: (_, count) => {
            this.deedsLeft = Number(count);
            if (!count) this.mayDie();
        },
        close: (links, reason) => links.forEach((link) => link.close(Number(reason) || 0)),
        send: (links, event, json) => links.forEach((link) => link.send(event, JSON.parse(json || '{}'))),
        ask: (links, event, json) =>
            links.map((link) => link.sendWithAcknowledgement(event, JSON.parse(json || '{}'))),
        raw: (links, _, __, text) => links.forEach((link) => link.socket.conn.write(text)),
        datagram: (links, _, __, text) => links.forEach((link) => this.server.sendDatagram(link, text)),
        takeover: (links, _, __, json) => {
            for (const { player, send } of links.map((link) => link.context())) {
                const record = player?.record;
                if (!record) throw new Error('No record of this player was saved yet');
                player.record = merge(record, JSON.parse(json || '{}'));
                send('sc_update_all_data_compress', { data: player.kept.record });
            }
        },
        clock: (_, change) => {
            const [, count, unit] = change.match(/^\+(\d+)([dhms])$/) ?? [];
            if (!unit) throw new Error(`Not like +3d: ${change}`);
            this.server.keepUpWith(this.server.now() + count * { d: 86_400_000, h: 3_600_000, m: 60_000, s: 1000 }[unit]);
            return { now: this.server.now() };
        },
        share: (_, name, json) => {
            merge(this.server.store.shared(name), JSON.parse(json || '{}'));
            this.server.store.saveSoon();
        },
        config: (_, __, ___, json) => { merge(this.server.gateway.response.configs, JSON.parse(json || '{}')); },
        bundles: (_, what, count) => this.server.bundles.set(what, count),
        flood: (links, seconds, event) => {
            const text = 'x'.repeat(1950);
            const start = Date.now();
            let n = 0;
            const timer = setInterval(() => {
                const due = Math.min(Date.now() - start, seconds * 1000);
                for (; n < due; n++) links.forEach((link) => link.send(event, { n, text }));
                if (n >= seconds * 1000) clearInterval(timer);
            }, 5);
        },
        note: (_, name) => { this.note(name, {}, 'script'); },
        forget: () => { this.received = new Newest(); },
    };

    async answer(request, response) {
        const finish = (status, body) => response.writeHead(status, { 'Content-Type': 'application/json' }).end(body);
        const url = new URL(request.url, 'http://localhost');
        if (url.pathname !== '/control' || !isLocal(request)) return finish(404, '{}');
        if (request.method === 'GET') {
            const event = url.searchParams.get('event');
            const players = [...this.server.links].map((link) => link.player?.code ?? 0);
            return finish(200, `{"players":${JSON.stringify(players)},"received":${this.received.list(event)}}`);
        }
        try {
            finish(200, JSON.stringify(this.run(await textOf(request)) ?? {}));
        } catch (error) {
            finish(400, JSON.stringify({ error: error.message }));
        }
    }
}
