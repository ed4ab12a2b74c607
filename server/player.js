import { pack, unpack } from './compressed.js';

// An account with its save record.
export class Player {
    constructor(server, kept) {
        this.server = server;
        this.kept = kept;
    }

    get code() {
        return this.kept.code;
    }
    get token() {
        return this.kept.token;
    }

    // The save record that the game pushed last, or null.
    get record() {
        return this.kept.record ? unpack(this.kept.record) : null;
    }
    set record(record) {
        this.kept.record = pack(record);
        this.kept.sequence = record.sequence ?? 0;
        this.kept.save = record.save;
        this.server.store.saveSoon();
    }

    // A feature's own data of this player. It is saved after each request of the player.
    state(name, initial = {}) {
        this.kept.features ??= {};
        return (this.kept.features[name] ??= initial);
    }

    // What the profile tells: 'wins' (firstTry, race, stars, duel) and 'help' (made, received).
    count(name, what) {
        const counts = this.state(name);
        counts[what] = (counts[what] ?? 0) + 1;
    }
}
