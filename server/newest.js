// The newest of what came, as JSON: as much of it as has room.
export class Newest {
    all = [];  // { name, json }
    size = 0;

    constructor(room = 32 << 20) {
        this.room = room;
    }

    // What had to go for it
    add(name, value) {
        const json = JSON.stringify(value), gone = [];
        this.all.push({ name, json });
        for (this.size += json.length; this.size > this.room; this.size -= gone.at(-1).json.length) gone.push(this.all.shift());
        return gone;
    }

    // One JSON list, of those that go by this name, or of all
    list(name) {
        return `[${this.all.filter((one) => !name || one.name === name).map(({ json }) => json).join()}]`;
    }
}
