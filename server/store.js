// Everything the server remembers, in one JSON file that is written through a temporary one.
import fs from 'node:fs';
import path from 'node:path';

export class Store {
    constructor(folder) {
        this.file = path.join(folder, 'server.json');
        // Ids, tokens and keys are its owner's alone.
        fs.mkdirSync(folder, { recursive: true, mode: 0o700 });
        this.data = { lastCode: 1000, players: {}, shared: {} };
        this.isNew = !fs.existsSync(this.file);
        if (!this.isNew) {
            fs.chmodSync(folder, 0o700);
            try {
                Object.assign(this.data, JSON.parse(fs.readFileSync(this.file, 'utf8')));
            } catch (error) {
                fs.renameSync(this.file, this.file + '.damaged');
                console.error(`Damaged ${this.file} was put aside: ${error.message}`);
            }
        }
    }

    get players() {
        return this.data.players;
    }

    // What players share, by name: store.shared('teams', []) keeps whatever is put into it.
    shared(name, initial = {}) {
        return (this.data.shared[name] ??= initial);
    }

    saveSoon() {
        this.timer ??= setTimeout(() => this.save(), 200);
    }

    saveChanges() {
        if (this.timer) this.save();
    }

    save() {
        clearTimeout(this.timer);
        this.timer = undefined;
        fs.writeFileSync(this.file + '.tmp', JSON.stringify(this.data), { mode: 0o600 });
        fs.renameSync(this.file + '.tmp', this.file);
    }
}
