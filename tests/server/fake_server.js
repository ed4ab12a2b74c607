// As much of the server as the rules of its world need, with a clock that a test sets.
export const minute = 60_000, day = 1440 * minute;

export class FakeServer {
    constructor(time) {
        this.time = time;
        this.players = {};
        const kept = {};
        this.store = { shared: (name, initial = {}) => (kept[name] ??= initial), saveSoon() {} };
    }
    now() {
        return this.time;
    }
    addPlayer(code) {
        const states = {};
        return (this.players[code] = { code, state: (name, initial = {}) => (states[name] ??= initial) });
    }
    player(code) {
        return this.players[code];
    }
    isOnline(code) {
        return code in this.players;
    }
}
