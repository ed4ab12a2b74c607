// The people who play beside the player: numbers 1 to 1000, each always the same. Everybody has a strength, a pace and
// hours of sleep; whatever he has won by any moment follows from these and the clock. So he is the same in a race, a team
// and a ranking, moves while the player is away, and nothing of him is kept.
//
//     const { strength, pace } = habitsOf(7);       // 0 to 1; levels a day
//     levelOf(7, now)                               // the level that he plays now
//     winsOf(7, monday, now)                        // when he won since then, oldest first
//     people.filter((code) => isAwake(code, now))
//
// won.js has the same for real players too. "share people" changes what is told of some: { "7": { "displayName": "Mia" } }.
const names = ['Leo', 'Frida', 'Mia', 'Max', 'Rocky', 'Panda', 'Luna', 'Koala', 'Oskar', 'Nora', 'Felix', 'Yuki', 'Amira', 'Bruno',
    'Clara', 'Diego', 'Emma', 'Finn', 'Greta', 'Hugo', 'Ines', 'Jonas', 'Kira', 'Liam', 'Maya', 'Nils', 'Olga', 'Pablo', 'Rosa', 'Sami'];
// With the hour of universal time at which the day's first people get up there.
const countries = [['US', 11], ['DE', 5], ['FR', 5], ['JP', 21], ['BR', 9], ['VN', 23], ['GB', 6], ['ES', 6]];

const minute = 60_000, hour = 60 * minute, day = 24 * hour;
const beginning = Date.UTC(2026, 0, 1);

const mixed = (number) => {
    const once = Math.imul(number ^ (number >>> 16), 0x21f0aaad);
    const twice = Math.imul(once ^ (once >>> 15), 0x735a2d97);
    return (twice ^ (twice >>> 15)) >>> 0;
};
// Always the same for a person and a purpose, evenly from 0 up to 1.
export const chance = (code, ...purpose) => purpose.reduce((hash, part) => mixed(hash + part * 0x9e3779b1), mixed(code)) / 2 ** 32;
const dice = (code, purpose, sides) => Math.floor(chance(code, purpose) * sides);

export const people = Array.from({ length: 1000 }, (_, i) => i + 1);
export const isPerson = (code) => Number.isInteger(code) && code > 0 && code <= people.length;

const habits = people.map((code) => ({
    strength: chance(code, 20),
    pace: 2 * 20 ** chance(code, 21),  // from 2 to 40, half of them below 9
    getsUp: (countries[dice(code, 6, countries.length)][1] + chance(code, 22) * 4) * hour,
    awake: (15 + chance(code, 23) * 2) * hour,
    before: 5 + dice(code, 1, 300),  // levels won before this world began
}));
export const habitsOf = (code) => habits[code - 1];

// A person's days begin when he gets up.
const dayOf = ({ getsUp }, time) => Math.floor((time - beginning - getsUp) / day);
const startOf = ({ getsUp }, today) => beginning + getsUp + today * day;

// Some days bring a fifth of his pace, some nearly twice as much; over the weeks it evens out.
const wonBefore = (code, today) => Math.floor(habitsOf(code).pace * (today + 0.8 * chance(code, 24, today)));

// He plays in a few sittings, level after level; the strong take less time for each.
const plan = (code, today) => {
    const { strength, awake } = habitsOf(code);
    const count = wonBefore(code, today + 1) - wonBefore(code, today);
    const sittings = Math.ceil(count / 8), room = awake / sittings;
    const sizes = Array(sittings).fill(0);
    for (let i = 0; i < count; ++i) ++sizes[Math.floor(chance(code, 25, today, i) * sittings)];
    return sizes.flatMap((size, sitting) => {
        const each = Math.min((4 - 1.5 * strength) * minute, room / (size + 1));
        const start = sitting * room + chance(code, 26, today, sitting) * (room - each * (size + 1));
        return Array.from({ length: size }, (_, i) =>
            Math.floor(startOf(habitsOf(code), today) + start + each * (i + 1 + 0.8 * (chance(code, 27, today, sitting, i) - 0.5))));
    });
};
const plans = new Map();
const winsOfDay = (code, today) => {
    const key = today * 1024 + code;
    if (!plans.has(key)) {
        if (plans.size > 20_000) plans.clear();
        plans.set(key, plan(code, today));
    }
    return plans.get(key);
};

const wonBy = (code, time) => {
    const today = dayOf(habitsOf(code), time);
    const wins = winsOfDay(code, today);
    const next = wins.findIndex((win) => win > time);
    return wonBefore(code, today) + (next < 0 ? wins.length : next);
};

export const levelOf = (code, time) => Math.max(1, 1 + habitsOf(code).before + wonBy(code, time));
export const countWins = (code, from, to) => Math.max(0, wonBy(code, to) - wonBy(code, from));  // cheap over any time
export const winsOf = (code, from, to) => {
    const wins = [];
    for (let today = dayOf(habitsOf(code), from); today <= dayOf(habitsOf(code), to); ++today) wins.push(...winsOfDay(code, today));
    return wins.filter((time) => time > from && time <= to);
};

export const isAwake = (code, time) => {
    const own = habitsOf(code);
    return time - startOf(own, dayOf(own, time)) < own.awake;
};

// When he will have won so many more; within a sitting each is a matter of minutes.
export const nextWin = (code, time, count = 1) => {
    const coming = [];
    for (let today = dayOf(habitsOf(code), time); coming.length < count; ++today) coming.push(...winsOfDay(code, today).filter((win) => win > time));
    return coming[count - 1];
};

export const personOf = (server, code) => {
    const now = server.now();
    const level = levelOf(code, now), { pace, before, strength } = habitsOf(code);
    const golden = dice(code, 3, 4) === 0;
    return {
        code, level,
        displayName: names[code % names.length] + (code >= names.length ? ` ${code}` : ''),
        avatar_id: dice(code, 4, 7), avatar_url: '',
        avatar_frame: dice(code, 5, 12), avatar_frame_expiration: -1,
        nameStyleData: { form: golden ? 1 : 0, expiration: -1 },
        country_code: countries[dice(code, 6, countries.length)][0],
        created: beginning - (before / pace) * day,
        star: level * 2, firstTryWins: Math.floor(level * (0.5 + 0.4 * strength)), helpsMade: dice(code, 9, 200), helpsReceived: dice(code, 10, 200),
        quorellRaceWin: dice(code, 11, 30), starTourWin: dice(code, 12, 9), duelWin: dice(code, 13, 60),
        online: Number(isAwake(code, now) && nextWin(code, now) - now < 5 * minute),
        ...server.store.shared('people')[code],
    };
};
