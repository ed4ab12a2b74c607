// Who is ahead, the week and its prize, and how players become friends.
import assert from 'node:assert/strict';
import test from 'node:test';
import { unpack } from '../../server/compressed.js';
import { requests as friendship } from '../../server/features/players.js';
import { requests as rankings } from '../../server/features/rankings.js';
import { noteWin } from '../../server/won.js';
import { Weeks } from '../../server/world/rankings.js';
import { FakeServer, day, minute } from './fake_server.js';

const [me, friend] = [1001, 1002];
const monday = Date.UTC(2026, 9, 12);

const begin = (time = monday + 2 * day) => {
    const server = new FakeServer(time);
    for (const code of [me, friend]) server.addPlayer(code).record = { gameData: { level: 1 }, userData: { displayName: `Player_${code}` } };
    // What the game is told, or a refusal
    const ask = (code, event, body = {}) => {
        let told;
        const context = { server, player: server.player(code), now: server.now(), send: (_, message) => { told = message.data ? unpack(message.data) : message; } };
        const answer = { ...rankings, ...friendship }[event](context, body);
        return answer ?? told;
    };
    const levels = { [me]: 0, [friend]: 0 };
    const win = (code, count) => { while (count-- > 0) noteWin(server.player(code), ++levels[code], server.now()); };
    return { server, ask, win };
};

test('lists are sorted, hold a hundred at most, and tell the own place wherever it is', () => {
    const { ask } = begin();
    for (const [name, type] of [[1, 2], [1, 3], [2, 2], [2, 3], [3, 4]]) {
        const { leaderboardName, leaderboardType, playerDatas, teamDatas = playerDatas, myData } =
            ask(me, 'cs_get_new_lb_data_compress', { leaderboardName: name, leaderboardType: type });
        assert.deepEqual([leaderboardName, leaderboardType], [name, type]);
        assert.ok(teamDatas.length <= 100 && teamDatas.every(({ rank, score }, i) => rank === i + 1 && score <= (teamDatas[i - 1]?.score ?? Infinity)));
        assert.equal(myData?.info.code, name === 2 ? undefined : me);
        if (name === 1) assert.ok(myData.rank > 100);
    }
});

test("a week has the same people all along; the player's place in it waits until its prize is claimed", () => {
    const { server, ask, win } = begin();
    const board = () => ask(me, 'cs_get_weekly_leaderboard');
    assert.equal(board().myData.rank, -1);
    const people = Weeks.of(server).groupOf(server.player(me)).seats.map(({ code }) => code);
    assert.equal(new Set(people).size, 50);
    win(me, 3);
    server.time += minute;
    const { myData, playerDatas, timeEnd } = board();
    assert.equal(myData.score, 30);
    assert.equal(playerDatas[myData.rank - 1].info.code, me);
    assert.equal(timeEnd, monday + 7 * day);

    server.time = timeEnd - minute;
    assert.deepEqual(Weeks.of(server).groupOf(server.player(me)).seats.map(({ code }) => code), people);
    win(me, 400);
    server.time = timeEnd + day;
    win(me, 1);
    const standing = () => ask(me, 'cs_get_weekly_leaderboard_ranking').rankingData;
    assert.deepEqual([standing().timeEnd, standing().myEndData.rank, standing().myEndData.score], [timeEnd, 1, 4030]);
    assert.equal(board().myData.score, 10);
    server.time = timeEnd + 8 * day;
    assert.equal(standing().timeEnd, timeEnd, 'the oldest one first');
    assert.equal(ask(me, 'cs_claim_weekly_leaderboard_reward', { index: 2 }).success, false);
    for (const week of [1, 2]) {
        assert.equal(standing().timeEnd, monday + week * 7 * day);
        ask(me, 'cs_claim_weekly_leaderboard_reward', { index: standing().myEndData.rank });
    }
    assert.equal(standing().myEndData, null);
    assert.equal(ask(me, 'cs_claim_weekly_leaderboard_reward', { index: 1 }).success, false);
});

test('friends are found, asked and accepted; nobody is accepted who has not asked', () => {
    const { server, ask } = begin();
    const find = (search) => ask(me, 'cs_search_user', { search }).users;
    const friends = (code) => ask(code, 'cs_get_new_lb_data_compress', { leaderboardName: 3, leaderboardType: 4 }).playerDatas.map(({ info }) => info.code);
    assert.deepEqual(find('player_').map(({ code, friend_status }) => [code, friend_status]), [[friend, 0]]);
    assert.deepEqual([find('1001').length, find(' ').length, find('a').length], [0, 0, 50]);
    assert.equal(ask(friend, 'cs_response_request', { code: me, accept: 1 }).success, false);
    ask(me, 'cs_send_request', { code: friend });
    assert.equal(find('1002')[0].friend_status, 1);
    assert.deepEqual(ask(friend, 'cs_friend_requests').users.map(({ code }) => code), [me]);
    ask(friend, 'cs_response_request', { code: me, accept: 0 });
    assert.equal(find('1002')[0].friend_status, 0);
    ask(me, 'cs_send_request', { code: friend });
    ask(friend, 'cs_response_request', { code: me, accept: 1 });
    assert.deepEqual([friends(me), friends(friend)], [[me, friend], [me, friend]]);
    ask(friend, 'cs_remove_friend', { code: me });
    assert.deepEqual(friends(me), [me]);

    for (let code = 1; code <= 20; ++code) ask(me, 'cs_send_request', { code });
    assert.deepEqual(friends(me), [me]);
    server.time += day;
    assert.ok(friends(me).length > 5 && friends(me).length < 20, 'some accept, some never');
});
