// As much of the server as the rules of its world need, with a clock that a test sets.
export const minute = 60_000, day = 1440 * minute;

export class FakeServer {
    constructor(time) {
        this.time = time;
        this.players = {};
        this.links = new Set();
        this.sent = [];  // { code, event, body }
        this.gateway = { response: { configs: {} } };
        const kept = {};
        this.store = { shared: (name, initial = {}) => (kept[name] ??= initial), saveSoon() {} };
    }
    now() {
        return this.time;
    }
    everySecond() {}
    addPlayer(code) {
        const states = {};
        const state = (name, initial = {}) => (states[name] ??= initial);
        const count = (name, what) => (state(name)[what] = (state(name)[what] ?? 0) + 1);
        this.links.add({ player: { code } });
        return (this.players[code] = { server: this, code, state, count });
    }
    sendTo(code, event, body) {
        this.sent.push({ code, event, body });
    }
    player(code) {
        return this.players[code];
    }
    allPlayers() {
        return Object.values(this.players);
    }
    isOnline(code) {
        return code in this.players;
    }
}
