// The other players of this world: the numbers below the accounts' belong to people who only exist here, each always
// the same. "share people" changes some of them: { "7": { "displayName": "Mia" } }.
const names = ['Leo', 'Frida', 'Mia', 'Max', 'Rocky', 'Panda', 'Luna', 'Koala', 'Oskar', 'Nora', 'Felix', 'Yuki', 'Amira', 'Bruno',
    'Clara', 'Diego', 'Emma', 'Finn', 'Greta', 'Hugo', 'Ines', 'Jonas', 'Kira', 'Liam', 'Maya', 'Nils', 'Olga', 'Pablo', 'Rosa', 'Sami'];
const teams = ['Night Owls', 'Dragon Den', 'Lion Pride', 'Blue Wolves', 'Shark Bay', 'Pandas', 'Fox Hole', 'Unicorns'];
const countries = ['US', 'DE', 'FR', 'JP', 'BR', 'VN', 'GB', 'ES'];

// Whole numbers from 0 on, always the same for a player and a purpose.
const dice = (code, purpose, sides) => {
    let hash = code * 2654435761 + purpose * 40503;
    hash = Math.imul(hash ^ (hash >>> 15), 2246822519);
    return ((hash ^ (hash >>> 13)) >>> 0) % sides;
};

export const isPerson = (code) => code > 0 && code <= 1000;

export const personOf = (server, code) => {
    const level = 5 + dice(code, 1, 900);
    const team = dice(code, 2, teams.length + 1);
    const golden = dice(code, 3, 4) === 0;
    return {
        code, level,
        displayName: names[code % names.length] + (code >= names.length ? ` ${code}` : ''),
        avatar_id: dice(code, 4, 7), avatar_url: '',
        avatar_frame: dice(code, 5, 12), avatar_frame_expiration: -1,
        nameStyleData: { form: golden ? 1 : 0, expiration: -1 },
        team_code: team, team_avatar: team, team_name: teams[team - 1] ?? '',
        country_code: countries[dice(code, 6, countries.length)],
        created: Date.UTC(2025, dice(code, 7, 12), 1 + dice(code, 8, 28)),
        star: level * 2, firstTryWins: Math.floor(level * 0.7), helpsMade: dice(code, 9, 200), helpsReceived: dice(code, 10, 200),
        quorellRaceWin: dice(code, 11, 30), starTourWin: dice(code, 12, 9), duelWin: dice(code, 13, 60),
        online: dice(code, 14, 2),
        ...server.store.shared('people')[code],
    };
};
