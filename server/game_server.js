// Sessions, requests with their replies, and the side channel. What the requests do stands in features/: one
// short file each, loaded by itself. A feature exports any of:
//
//   requests: { cs_name(context, body) {...} }
//       context: { player, send(event, body), server, now }. What it returns goes into the reply of a request
//       that waits for one: nothing for plain success, refuse('why') for a refusal.
//       player.state(name, initial) keeps the feature's data of that player. Several features may hear one request, in
//       the order of their names; after a refusal the rest don't hear it.
//   eventStatus(context)    its part of the all-event data that the home screen asks for
//   eventTurn(context)      the same for the schedule of events: { part: { ie, j, hr } }, each 1 for "runs", "joined" and
//                           "a reward waits"
//   setUp(server)           once, at the start
//   welcome(context)        a player has just logged in
//   confirmed(context, id)  his game has dealt with a message that was sent with r: 2 and this _id
//   commands: { name(server, first, more) {...} }    what tests and play scripts may ask of it (control.js)
//   pages: { '/path': () => {...} }    what a GET on the game's port brings, as JSON; it gets the query
import dgram from 'node:dgram';
import fs from 'node:fs';
import http from 'node:http';
import { randomUUID } from 'node:crypto';
import { Server } from 'socket.io';
import { Analytics } from './analytics.js';
import { Bundles } from './bundles.js';
import { Control } from './control.js';
import { guarded, isSound, isWebPage, isWholeCode } from './entrance.js';
import { Gateway } from './gateway.js';
import { Link } from './link.js';
import { Pictures } from './pictures.js';
import { Player } from './player.js';
import { Store } from './store.js';
import { givenToday } from './today.js';

const day = 24 * 60 * 60_000;

export class GameServer {
    constructor({ folder }) {
        this.store = new Store(folder);
        const today = givenToday();
        if (today !== undefined && this.store.isNew) this.store.data.clockAhead = today - Date.now();
        this.folder = folder;
        this.links = new Set();
        this.features = [];
        this.requests = Object.create(null);  // own names only
        this.pages = Object.create(null);
        this.acts = [];
        this.ticked = 0;
        this.outbox = [];
        this.bundles = new Bundles();
        this.control = new Control(this);
        this.gateway = new Gateway();
        this.pictures = new Pictures(folder);
        this.analytics = new Analytics(this);
    }

    async start({ host, port, udpPort }) {
        await this.loadFeatures();
        setInterval(() => this.tick(), 1000).unref();

        this.http = http.createServer(guarded(async (request, response) => {
            if (this.pictures.answer(request, response)) return;
            const { pathname, searchParams } = new URL(request.url, 'http://localhost');
            const page = this.pages[pathname];
            if (page) return response.end(JSON.stringify(await page(searchParams)));
            if (await this.analytics.answer(request, response)) return;
            if (await this.bundles.answer(request, response)) return;
            if (!await this.gateway.answer(request, response)) await this.control.answer(request, response);
        }));
        this.io = new Server(this.http, {
            path: '/talmo_puzzle/',
            transports: ['websocket'],
            maxHttpBufferSize: 2 << 20,  // the longest, a saved record, has half; each connection can make the server hold so much
            allowRequest: (request, answer) => answer(null, !this.control.isDown && !isWebPage(request)),
        });
        this.io.use((_, enter) => setTimeout(enter, this.control.hesitation));
        this.io.on('connection', (socket) => this.links.add(new Link(this, socket)));

        this.udp = dgram.createSocket('udp4');
        this.udp.on('message', (data, from) => this.onDatagram(data, from));
        this.udp.on('error', (error) => console.error(`UDP: ${error.message}`));

        await new Promise((done, failed) => this.http.once('error', failed).listen(port, host, done));
        await new Promise((done, failed) => this.udp.once('error', failed).bind(udpPort, host, done));
        return { port: this.http.address().port, udpPort: this.udp.address().port };
    }

    async stop() {
        this.store.save();
        this.udp?.close();
        await this.io?.close();
    }

    async loadFeatures() {
        const folder = new URL('./features/', import.meta.url);
        for (const file of fs.readdirSync(folder).filter((name) => name.endsWith('.js')).sort()) {
            const feature = await import(new URL(file, folder));
            this.features.push(feature);
            for (const [event, handler] of Object.entries(feature.requests ?? {})) {
                (this.requests[event] ??= []).push(handler);
            }
            Object.assign(this.pages, feature.pages);
            for (const [name, run] of Object.entries(feature.commands ?? {})) this.control.commands[name] = (_, first, more) => run(this, first, more);
            feature.setUp?.(this);
        }
    }

    // Whatever a game is told has been written before, so that the server knows it still should it end now.
    post(send) {
        if (this.outbox.push(send) > 1) return;
        setImmediate(() => {
            this.control.mayDie();
            this.store.saveChanges();
            for (const send of this.outbox.splice(0)) {
                this.control.mayDie();
                send();
            }
        });
    }

    // The time that games are told and that all is dated by. Control moves it, and so do fast runs.
    now() {
        return Date.now() + (this.store.data.clockAhead ?? 0);
    }
    keepUpWith(time) {
        const behind = Math.ceil(time - this.now());
        if (!(behind > 0 && behind < 100 * 365 * day)) return;
        this.store.data.clockAhead = (this.store.data.clockAhead ?? 0) + behind;
        this.store.saveSoon();
        this.tick();
    }

    // What goes on by itself: called once a second of the server's time, or a little later with all that has passed.
    everySecond(act) {
        this.acts.push(act);
    }
    tick() {
        if (this.now() - this.ticked < 1000) return;
        this.ticked = this.now();
        for (const act of this.acts) act();
    }

    // --- Players

    createPlayer(deviceId) {
        const { data } = this.store;
        do ++data.lastCode; while (this.player(data.lastCode));
        const code = data.lastCode;
        this.store.players[code] = { code, token: randomUUID(), deviceId };
        this.store.saveSoon();
        return this.player(code);
    }

    player(code) {
        const kept = isWholeCode(Number(code)) && Object.hasOwn(this.store.players, code) && this.store.players[code];
        return kept ? new Player(this, kept) : undefined;
    }

    allPlayers() {
        return Object.keys(this.store.players).map((code) => this.player(code));
    }

    linksOf(code) {
        return [...this.links].filter((link) => link.player?.code === code);
    }

    isOnline(code) {
        return this.linksOf(code).length > 0;
    }

    // To all devices of a player who may be offline.
    sendTo(code, event, body) {
        for (const link of this.linksOf(code)) link.send(event, body);
    }

    // --- Side channel: "event:session:{json}" in, "event:{json}" out

    onDatagram(data, from) {
        const [, event, sessionId, text] = data.toString('latin1').match(/^([^:]*):([^:]*):(.*)$/s) ?? [];
        const link = [...this.links].find((one) => one.sessionId && one.sessionId === sessionId);
        if (!link) return;
        let body;
        try {
            body = JSON.parse(text);
        } catch {
            return;
        }
        if (!isSound(body)) return;
        link.udpAddress = from;
        this.control.note(event, body, 'udp');
    }

    sendDatagram(link, text) {
        if (link.udpAddress) this.udp.send(text, link.udpAddress.port, link.udpAddress.address);
    }
}
