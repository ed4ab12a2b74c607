// The team collection of the stand-in server: what counts for whom, and what happens when an edition ends or somebody leaves.
import assert from 'node:assert/strict';
import test from 'node:test';
import { unpack } from '../../server/compressed.js';
import * as purchases from '../../server/features/purchases.js';
import * as collection from '../../server/features/team_collection.js';
import { Teams } from '../../server/world/teams.js';
import { FakeServer, day, minute } from './fake_server.js';

const start = Date.UTC(2026, 0, 5) + 56 * day;  // when an edition begins
const week = 7 * day;
const packs = [9, 19, 39].map((price) => `team_collection_offer_${price}_99`);

function begin(require = [10, 20, 30]) {
    const server = new FakeServer(start);
    server.store.shared('team_collection').require = require;
    const players = [1001, 1002, 1003].map((code) => server.addPlayer(code));
    for (const player of players) player.state('levels').beaten = 80;
    collection.setUp(server);
    const teams = Teams.of(server), found = (owner, name) => teams.found(owner, { name, avatar_id: 0, description: '', open: true, required_level: 50 });
    const ask = (player, event, body = {}) => {
        for (const feature of [purchases, collection]) {
            const act = feature.requests[event];
            const answer = act?.({ server, player, now: server.now(), send: (name, sent) => server.sendTo(player.code, name, sent) }, body);
            if (answer) return answer;
        }
    };
    const info = (player) => collection.eventStatus({ server, player, now: server.now() }).tcInfo.eventInfo;
    const data = (player) => {
        ask(player, 'cs_get_team_collection_data');
        return unpack(server.sent.at(-1).body.data);
    };
    const report = (player, scores) => ask(player, 'cs_claim_team_collection_item', { scores });
    const chest = (player, index, eventId = info(player)?.eventId) => ask(player, 'cs_claim_tc_reward', { index, eventId });
    return { server, teams, players, team: found(1001, 'Ours'), found, ask, info, data, report, chest };
}
const isRefused = (answer) => answer?.success === false;

test('all members fill one bar; a pack doubles for everybody, a second one adds its time, and each receipt counts once', () => {
    const { server, teams, team, players: [mia, leo], ask, info, data, report } = begin();
    teams.join(1002, 80, team);
    report(mia, 3);
    report(leo, 2);
    assert.deepEqual([info(mia).totalScores, info(leo).totalScores], [5, 5]);
    assert.ok(isRefused(report(mia, -1)));

    const buy = (pack, purchaseToken) => ask(leo, 'cs_buy_inapp', { productId: packs[pack], purchaseToken });
    buy(0, 'first');
    assert.ok(isRefused(buy(0, 'first')));
    buy(1, 'second');
    assert.equal(info(mia).bonusTimeEnd, start + 90 * minute);
    assert.deepEqual([info(mia).orderBoughts, info(leo).orderBoughts], [[0, 0, 0], [1, 1, 0]]);
    server.time += 89 * minute;
    report(mia, 3);
    server.time += 2 * minute;
    report(mia, 3);
    assert.deepEqual(data(leo).members.map(({ memberData: { code }, score }) => [code, score]), [[1001, 12], [1002, 2]]);
    ask(mia, 'cs_tc_get_user_buy_offer');
    assert.deepEqual(server.sent.at(-1).body.playersBuyOffer.map(({ time, playerData: { code } }) => [code, time]), [[1002, 30], [1002, 60]]);
});

test('what is paid while its buyer has no team counts in his next one', () => {
    const { teams, team, players: [, leo], ask, info } = begin();
    ask(leo, 'cs_buy_inapp', { productId: packs[2], purchaseToken: 'x' });
    assert.equal(info(leo), null);
    teams.join(1002, 80, team);
    assert.equal(info(leo).bonusTimeEnd, start + 90 * minute);
});

test('an edition that is over stays until all is claimed, in the order of its end; then the next one begins', () => {
    const { server, teams, team, players: [mia, leo], ask, info, data, report, chest } = begin();
    teams.join(1002, 80, team);
    report(leo, 12);
    report(mia, 5);
    const { eventId, timeEnd } = info(mia);
    assert.equal(timeEnd, start + week);
    const prize = (player, index) => ask(player, 'cs_claim_tc_top_member_reward', { index, eventId });
    assert.ok(isRefused(prize(leo, 0)), 'it still runs');
    server.time = timeEnd - 500;
    assert.ok(isRefused(report(mia, 50)), 'games count whole seconds');
    server.time += day;
    assert.ok(isRefused(report(mia, 50)));
    teams.leave(1002);
    assert.deepEqual(data(mia).members.map(({ memberData: { code } }) => code), [1002, 1001]);
    assert.equal(info(mia).timeEnd, timeEnd);
    assert.ok(isRefused(prize(mia, 0)));
    assert.equal(chest(mia, 0).message, '1');
    assert.ok(isRefused(chest(mia, 0)));
    assert.ok(isRefused(chest(mia, 1)));
    assert.equal(prize(mia, 1).message, '0');
    assert.deepEqual([info(mia).eventId, info(mia).totalScores], [eventId + 1, 0]);
    report(mia, 10);
    assert.ok(isRefused(chest(mia, 0, eventId)), 'a late repetition takes nothing of the next edition');
    assert.ok(!isRefused(chest(mia, 0)));
});

test('who changes his team leaves there what he brought, and gets no chest and no pack twice', () => {
    const { teams, team, players: [mia, leo, cid], found, ask, info, data, report, chest } = begin();
    teams.join(1002, 80, team);
    const other = found(1003, 'Theirs');
    report(mia, 4);
    report(leo, 7);
    report(cid, 20);
    chest(leo, 0);
    ask(leo, 'cs_buy_inapp', { productId: packs[0], purchaseToken: 'x' });
    teams.leave(1002);
    assert.equal(info(leo), null);
    assert.deepEqual(data(leo).rewardsReceived, [1, 0, 0], 'a claim without an answer can still be settled');
    assert.equal(info(mia).totalScores, 11);
    teams.join(1002, 80, other);
    assert.deepEqual(data(leo).members.map(({ score }) => score), [20, 0]);
    assert.ok(isRefused(chest(leo, 0)));
    assert.ok(!isRefused(chest(leo, 1)));
    assert.deepEqual(info(leo).orderBoughts, [1, 0, 0]);
});

test('a chest that a team had reached stays with who leaves it, in his next team and after the end', () => {
    const { server, teams, team, players: [mia, leo, cid], found, info, data, report, chest } = begin();
    for (const code of [1002, 1003]) teams.join(code, 80, team);
    report(mia, 12);
    for (const code of [1002, 1003]) teams.leave(code);
    found(1002, 'Theirs');
    assert.deepEqual([info(leo).hasRewardNotReceived, info(leo).totalScores, data(leo).rewardsReceived], [1, 0, [2, 0, 0]]);
    assert.ok(isRefused(chest(leo, 1)));
    assert.equal(chest(leo, 0).message, '0');
    assert.ok(isRefused(chest(leo, 0)));
    const { eventId } = info(leo);
    server.time += week;
    info(mia);
    found(1003, 'Alone');
    assert.deepEqual([info(cid).eventId, chest(cid, 0).message], [eventId, '0']);
    assert.equal(info(cid).eventId, eventId + 1, 'the next one begins once all is claimed');
    assert.ok(isRefused(chest(cid, 0)));
});

test('who leaves while an older edition waits for him keeps the chest of the one that runs', () => {
    const { server, teams, team, players: [mia, leo], found, ask, info, report, chest } = begin();
    teams.join(1002, 80, team);
    report(leo, 12);
    const { eventId } = info(mia), prize = (player, index) => ask(player, 'cs_claim_tc_top_member_reward', { index, eventId });
    server.time += week;
    chest(leo, 0);
    prize(leo, 0);
    report(leo, 25);
    teams.leave(1001);
    assert.equal(info(mia).eventId, eventId);
    assert.ok(!isRefused(chest(mia, 0)) && !isRefused(prize(mia, 1)));
    found(1001, 'Alone');
    assert.deepEqual([info(mia).eventId, !isRefused(chest(mia, 0)), !isRefused(chest(mia, 1)), !isRefused(chest(mia, 2))], [eventId + 1, true, true, false]);
});

test('a full team of people gets to the last chest near the end, a small one to the first', () => {
    const { server, teams, players: [mia], info } = begin([1000, 3000, 6000]);
    const totals = [30, 8].map((size) => {
        const team = teams.all.find(({ members }) => members.length === size);
        teams.leave(1001);
        if (size === 30) teams.dismiss(team.members[0].code, team.members.at(-1).code);
        teams.join(1001, 99, team);
        return [5, 6.95].map((days) => {
            server.time = start + days * day;
            return info(mia).totalScores;
        });
    });
    assert.ok(totals[0][0] < 6000 && totals[0][1] >= 6000, `${totals[0]}`);
    assert.ok(totals[1][1] >= 1000 && totals[1][1] < 3000, `${totals[1]}`);
});
