// What the people of a team do by themselves: they write, ask for help and give it, want to join and buy packs.
import { isPerson } from '../people.js';
import { maxHelps } from './chats.js';
import { Refusal, demand } from '../refusal.js';
import { phrases } from './phrases.js';

const gifts = ['team_collection_offer_9_99', 'team_collection_offer_19_99', 'team_collection_offer_39_99'];

const peopleOf = (team) => team.members.map(({ code }) => code).filter(isPerson);
function stranger(teams) {
    for (let code = 601; code <= 1000; ++code) if (!teams.ofMember(code) && !teams.all.some((team) => team.requests.includes(code))) return code;
    throw new Refusal('Everybody is in a team');
}

const acts = {
    write: (teams, team, who, text) => teams.write(who, text || phrases[Math.floor(Math.random() * phrases.length)][who % phrases[0].length]),
    ask: (teams, team, who) => teams.postHelp(team, who),
    help: (teams, team, who) => {
        const open = team.messages.findLast((one) => one.room_message_type === 'HELP' && !one.closed && teams.server.player(one.sender_code)
            && JSON.parse(one.room_message_content).num_helps < maxHelps && !JSON.parse(one.room_message_content).helper_codes.includes(who));
        if (open) teams.help(team, open, who);
    },
    join: (teams, team) => teams.request(team, stranger(teams)),
    buy: (teams, team, who, pack) => teams.postGift(team, who, pack || gifts[who % 3]),
    answer: (teams, team, who, content) => {
        for (const message of team.messages.filter((one) => one.room_message_type === 'JOIN_REQUEST' && !one.closed && teams.server.player(one.sender_code)))
            teams.answer(team, message, content || 'accept');
    },
    chatter: (teams, team, who, count) => makeHistory(teams, team, Number(count) || 100),
};

// In every team of a player who is online, somebody does it: where there are only players, one of them when a script says so.
export function act(teams, name, text = '', canBePlayer = true) {
    demand(Object.hasOwn(acts, name), `Nobody can ${name}`);
    const teamAround = ({ code }) => teams.ofMember(code) ?? teams.all.find((team) => team.requests.includes(code));
    const online = new Set([...teams.server.links].map(({ player }) => player && teamAround(player)));
    for (const team of online) {
        if (!team) continue;
        const people = peopleOf(team);
        const who = people[(team.lastMessage * 5) % people.length] ?? (canBePlayer && team.members.at(-1).code);
        const isWanted = canBePlayer || name !== 'join' || (!team.open && team.requests.length < 3);  // an open one asks nobody
        if (isWanted && (who || name === 'join')) acts[name](teams, team, who, text);
    }
}

// Once in a while, so that a team never feels empty.
export function live(teams) {
    if (teams.kept.quiet) return;
    const names = ['write', 'write', 'write', 'help', 'help', 'ask', 'join', 'buy'];
    if (Math.random() < 0.025) act(teams, names[Math.floor(Math.random() * names.length)], '', false);
    for (const team of teams.all) {
        if (!isPerson(team.members.find((member) => member.role === 'owner').code)) continue;
        const waiting = team.messages.find((one) => one.room_message_type === 'JOIN_REQUEST' && !one.closed && teams.server.player(one.sender_code)
            && teams.server.now() - one.created_date > 8000);
        if (waiting) teams.answer(team, waiting, !teams.isFull(team) ? 'accept' : 'refuse');
    }
}

// Old messages of every kind.
export function makeHistory(teams, team, count) {
    const now = teams.server.now();
    for (let i = 0; i < count; ++i) {
        const sender = team.members[(i * 7) % team.members.length].code;
        if (i % 23 === 22) teams.post(team, 0, 'TEXT', `${teams.nameOf(sender)} joined the team`, { quiet: true });
        else if (i % 19 === 10) teams.postHelp(team, sender, i > count / 2 ? 2 : maxHelps, true);
        else if (i % 41 === 25 && !team.open) teams.request(team, stranger(teams), true);
        else if (i % 37 === 30) teams.postGift(team, sender, gifts[i % 3], true);
        else if (i % 31 === 15) teams.post(team, 0, 'REWARDS', '[]', { quiet: true });
        else teams.post(team, sender, 'TEXT', phrases[(i * 5) % phrases.length][(sender + i) % phrases[0].length], { quiet: true });
        team.messages.at(-1).created_date = now - (count - i) * 17 * 60_000;
    }
}
