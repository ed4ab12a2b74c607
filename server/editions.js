// Editions of an event that follow from the clock alone: the same number and the same end for everybody.
//
//     const { index, start, end, isOn, next } = edition(server, 'race', { eventMinutes: 3 * 24 * 60, pauseMinutes: 24 * 60 });
//
// "share race {"eventMinutes": 5}" changes the length, as for every event: the running edition ends, and the next number
// begins now with the new length. From then on they follow each other as before.
const beginning = Date.UTC(2026, 0, 5);  // a Monday

// One that is over stays as long as something waits there for the player, and for a while after his game has been told that
// his last claim was granted: the answer may have been lost. `toldAt` goes with each claim and comes with the next news.
export const isOverAndTold = ({ end, toldAt }, now, wait = 60 * 60_000) => end + wait <= now && now - toldAt >= wait;

export const settingsOf = (server, name, defaults) => ({ ...defaults, ...server.store.shared(name) });

export function edition(server, name, defaults) {
    const now = server.now();
    const lengthOf = ({ eventMinutes, pauseMinutes = 0 }) => ({ run: eventMinutes * 60_000, pause: pauseMinutes * 60_000 });
    const usual = lengthOf(defaults), wanted = lengthOf(settingsOf(server, name, defaults));
    if (!(wanted.run >= 1 && wanted.pause >= 0)) throw new Error(`An edition of ${name} needs minutes, not ${JSON.stringify(wanted)}`);
    const changes = server.store.shared('editions');
    const at = ({ run, pause, since, first }) => {
        const gone = Math.floor((now - since) / (run + pause));
        const start = since + gone * (run + pause);
        return { index: first + gone, start, end: start + run, isOn: now < start + run, next: start + run + pause };
    };
    const isAs = (one, { run, pause }) => one.run === run && one.pause === pause;
    const known = changes[name] ?? { ...usual, since: beginning, first: 1 };
    if (isAs(known, wanted)) return at(known);
    changes[name] = { ...wanted, since: now, first: at(known).index + 1 };
    server.store.saveSoon();
    return at(changes[name]);
}
