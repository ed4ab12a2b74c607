// The team collection: what all members of a team catch in a week fills one bar with three chests; the best members get a
// prize at the end. An edition that is over stays with a player until he has claimed everything. "share team_collection"
// changes how it runs: { eventMinutes, require }.
import { card } from '../cards.js';
import { pack } from '../compressed.js';
import { edition, settingsOf } from '../editions.js';
import { chance, isPerson, winsOf } from '../people.js';
import { levelOf } from '../profiles.js';
import { refuse } from '../refusal.js';
import { Teams } from '../world/teams.js';

const minute = 60_000, day = 24 * 60 * minute;
const usual = { eventMinutes: 7 * 24 * 60, require: [1000, 3000, 6000] };
const packs = ['team_collection_offer_9_99', 'team_collection_offer_19_99', 'team_collection_offer_39_99'];

const configured = (server, name, otherwise) => String(server.gateway.response.configs[name] ?? otherwise);
const minutesOf = (server, pack) =>
    Number(configured(server, 'TC_BONUS_CONFIG', '21+30|21+60|21+90').split('|')[pack]?.match(/(?:^|,)21\+(\d+)/)?.[1] ?? 0);
const prizesOf = (server) => configured(server, 'TC_TOP_RW_CONFIG', '4+1,5+1,20+1').split(',').length;

// What a level won by somebody of this world brings. A full team so gets to the last chest near the end.
export const piecesOf = (code, time) => 2 + Math.floor(2 * chance(code, 60, Math.floor(time / 1000)));

// --- The edition that runs: { index, start, end, isOver, teams }

function currentRun(server) {
    const run = server.store.shared('teamCollection', { index: 0, isOver: true, teams: {} });
    const { index, start, end } = edition(server, 'team_collection', usual);
    const isOn = end - server.now() >= 1000;  // games count whole seconds
    if (!run.isOver && (run.index !== index || !isOn)) finish(server, run);
    if (run.isOver && run.index !== index && isOn) Object.assign(run, { index, start, end, isOver: false, teams: {} });
    return run;
}

// `gone`: what those brought who have left. `packs`: { code, minutes, from, until }, each a time of double score.
const partOf = (run, team) => (run.teams[team.code] ??= { gone: 0, scores: {}, packs: [] });
const isDouble = ({ packs }, time) => packs.some(({ from, until }) => from <= time && time < until);

function scoreOf(server, run, team, { code, since }) {
    const part = partOf(run, team);
    if (!isPerson(code)) return part.scores[code] ?? 0;
    return winsOf(code, Math.max(run.start, since), Math.min(run.end, server.now()))
        .reduce((sum, time) => sum + piecesOf(code, time) * (isDouble(part, time) ? 2 : 1), 0);
}

function standingOf(server, run, team) {
    const part = partOf(run, team);
    const members = team.members.map((member) => ({ code: member.code, score: scoreOf(server, run, team, member) })).sort((a, b) => b.score - a.score);
    return {
        index: run.index, end: run.end, require: settingsOf(server, 'team_collection', usual).require, members, isOver: run.isOver,
        total: members.reduce((sum, { score }) => sum + score, part.gone), bonusEnd: part.packs.at(-1)?.until ?? 0, packs: part.packs,
        team: { teamCode: team.code, teamName: team.name, teamAvatar: team.avatar_id, numOfMembers: team.members.length, maxMembers: 30 },
    };
}

// What somebody without a team sees.
const standingOfNobody = (server, { index, end, isOver }) => ({
    index, end, isOver, require: settingsOf(server, 'team_collection', usual).require, members: [], total: 0, bonusEnd: 0, packs: [], team: {},
});

// The order of the members is fixed now, whoever comes and goes later.
function finish(server, run) {
    const teams = Teams.of(server), standings = new Map();
    run.isOver = true;
    if (run.end - server.now() >= 1000) run.end = server.now();  // a script has cut it short
    for (const player of server.allPlayers()) {
        const team = teams.ofMember(player.code), mine = claimsOf(player, run);
        if (!standings.has(team)) standings.set(team, team ? standingOf(server, run, team) : standingOfNobody(server, run));
        const couldPlay = levelOf(player) >= Number(configured(server, 'TC_LEVEL_UNLOCK', 60));
        if (!mine.over && couldPlay && isWaiting(player, standings.get(team))) mine.over = standings.get(team);
    }
}

// --- A player: what he claimed and bought counts for him, whichever team he is in. So does a chest that his team had reached
// when he left it: `earned`, or `next` while an older edition still waits for him.

function claimsOf(player, run) {
    const mine = player.state('teamCollection', { index: 0, over: null, unspent: [] });
    if (mine.index !== run.index && !mine.over) {
        const earned = mine.next?.index === run.index ? mine.next.earned : [];
        Object.assign(mine, { index: run.index, chests: [], earned, hasPrize: false, next: null });
    }
    if (mine.packsIn !== run.index) Object.assign(mine, { packsIn: run.index, bought: [] });
    return mine;
}

// What he sees: the edition that still waits for him, else the one that runs.
function seenBy({ server, player }) {
    const run = currentRun(server), mine = claimsOf(player, run);
    const team = run.isOver ? undefined : Teams.of(server).ofMember(player.code);
    if (team) for (const pack of mine.unspent.splice(0)) openDoubleScore(server, team, player.code, pack);
    return mine.over ?? (team && standingOf(server, run, team));
}

function isChestWaiting(player, { total, require }, index) {
    const { chests, earned = [] } = player.state('teamCollection');
    return (total >= require[index] || earned.includes(index)) && !chests.includes(index);
}
const isPrizeWaiting = (player, { isOver, members }, index) =>
    isOver && index < prizesOf(player.server) && members[index]?.code === player.code && !player.state('teamCollection').hasPrize;
const isWaiting = (player, standing) =>
    standing.require.some((_, index) => isChestWaiting(player, standing, index)) || standing.members.some((_, index) => isPrizeWaiting(player, standing, index));

const infoFor = (context) => {
    const seen = seenBy(context);
    return { eventInfo: seen ? {
        eventId: seen.index, timeEnd: seen.end, bonusTimeEnd: seen.bonusEnd, totalScores: seen.total,
        hasRewardNotReceived: Number(isWaiting(context.player, seen)),
        orderBoughts: packs.map((_, index) => Number(context.player.state('teamCollection').bought.includes(index))),
    } : null };
};

// Without a team he still learns what he has received.
function dataFor(context) {
    const { server, player } = context;
    const seen = seenBy(context) ?? { ...standingOfNobody(server, currentRun(server)), end: 0, require: [] };
    const { chests, earned = [], hasPrize } = player.state('teamCollection');
    return {
        eventId: seen.index, timeEnd: seen.end, bonusTimeEnd: seen.bonusEnd, totalScores: seen.total, topRewardReceived: hasPrize,
        rewardsReceived: usual.require.map((_, index) => (chests.includes(index) ? 1 : earned.includes(index) ? 2 : 0)), teamInfo: seen.team,
        members: seen.members.map(({ code, score }, index) => ({ memberData: card(server, code, 'row'), rank: index + 1, score })),
        rewards: seen.require.map((scores) => ({ scores, rewards: [] })), topRewards: [],
    };
}

// Its members see at once that something has happened.
function tell(server, team, except) {
    for (const { code } of team.members)
        if (code !== except && server.player(code) && server.isOnline(code))
            server.sendTo(code, 'sc_get_team_collection_event_info', infoFor({ server, player: server.player(code) }));
}

// A second pack adds its time to the first one's.
function openDoubleScore(server, team, code, pack) {
    const run = currentRun(server), part = partOf(run, team), minutes = minutesOf(server, pack);
    const from = Math.max(server.now(), part.packs.at(-1)?.until ?? 0);
    part.packs.push({ code, minutes, from, until: from + minutes * minute });
    tell(server, team);
}

function claim(context, { eventId, index }, isThere, take) {
    const seen = seenBy(context), { player } = context, mine = player.state('teamCollection');
    const isMeant = Number.isInteger(index) && (!eventId || eventId === seen?.index);
    if (!seen || !isMeant || !isThere(player, seen, index)) return refuse('There is nothing to claim');
    take(mine);
    const waits = isWaiting(player, seen);
    if (seen.isOver && !waits) mine.over = null;
    return { message: String(Number(waits)) };
}

export const eventStatus = (context) => ({ tcInfo: infoFor(context) });

export const eventTurn = (context) => {
    const { eventInfo } = infoFor(context);
    const runs = Number(eventInfo !== null);
    return { tc: { ie: runs, j: runs, hr: eventInfo?.hasRewardNotReceived ?? 0 } };
};

export const requests = {
    cs_get_team_collection_event_info(context) { context.send('sc_get_team_collection_event_info', infoFor(context)); },
    cs_get_team_collection_data(context) { context.send('sc_get_team_collection_data', { data: pack(dataFor(context)) }); },
    cs_claim_team_collection_item(context, { scores }) {
        const { server, player, now } = context, seen = seenBy(context);
        if (!seen || seen.isOver) return refuse('Event finished!');
        if (!Number.isInteger(scores) || scores < 0) return refuse('There is nothing to count');
        const team = Teams.of(server).ofMember(player.code), part = partOf(currentRun(server), team);
        part.scores[player.code] = (part.scores[player.code] ?? 0) + scores * (isDouble(part, now) ? 2 : 1);
        if (scores > 0) tell(server, team, player.code);
    },
    cs_claim_tc_reward: (context, body) => claim(context, body, isChestWaiting, (mine) => { mine.chests.push(body.index); }),
    cs_claim_tc_top_member_reward: (context, body) => claim(context, body, isPrizeWaiting, (mine) => { mine.hasPrize = true; }),
    cs_tc_get_user_buy_offer(context) {
        const playersBuyOffer = (seenBy(context)?.packs ?? []).map(({ code, minutes: time }) => ({ time, playerData: card(context.server, code, 'row') }));
        context.send('sc_tc_get_user_buy_offer', { playersBuyOffer });
    },
    // What was paid for isn't lost to somebody who has just left his team.
    cs_buy_inapp(context, { productId }) {
        const pack = packs.indexOf(productId);
        if (pack < 0) return;
        const mine = claimsOf(context.player, currentRun(context.server));
        mine.bought.push(pack);
        mine.unspent.push(pack);
        seenBy(context);
    },
};

export const setUp = (server) => {
    const teams = Teams.of(server);
    teams.listeners.push({
        // In another team, or in the same one again, he begins at 0.
        left(team, member) {
            const run = currentRun(server), part = partOf(run, team);
            if (run.isOver) return;
            const player = server.player(member.code), mine = player && claimsOf(player, run);
            if (mine) {
                const { require, total } = standingOf(server, run, team);
                const before = (mine.over ? mine.next?.index === run.index && mine.next.earned : mine.earned) || [];
                const earned = [...require.keys()].filter((index) => total >= require[index] || before.includes(index));
                if (mine.over) mine.next = { index: run.index, earned };
                else mine.earned = earned;
            }
            part.gone += scoreOf(server, run, team, member);
            delete part.scores[member.code];
        },
        // The people of this world buy more often than a double score could bear.
        bought(team, code, product) {
            const { isOver, teams } = currentRun(server);
            const isRecent = teams[team.code]?.packs.some((pack) => isPerson(pack.code) && server.now() - pack.from < day);
            if (isPerson(code) && !isOver && !isRecent) openDoubleScore(server, team, code, packs.indexOf(product));
        },
    });
    let seen = server.now(), index = 0;
    server.everySecond(() => {
        const from = seen, run = currentRun(server), isNew = index !== 0 && index !== run.index;
        seen = server.now();
        index = run.index;
        const watched = new Set([...server.links].map(({ player }) => player && teams.ofMember(player.code)));
        for (const team of watched)
            if (team && (isNew || team.members.some(({ code }) => isPerson(code) && winsOf(code, from, seen).length > 0))) tell(server, team);
    });
};
