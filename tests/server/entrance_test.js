// Whatever comes from outside, the server goes on, and nobody gets what belongs to others.
import assert from 'node:assert/strict';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import test, { after, before } from 'node:test';
import { pack, unpack } from '../../server/compressed.js';
import { GameServer } from '../../server/game_server.js';
import { connect as connectTo, enter as enterAt } from './game_link.js';

const folder = path.join(fs.mkdtempSync(path.join(os.tmpdir(), 'talmo-')), 'data');
let server, port;

before(async () => {
    server = new GameServer({ folder });
    ({ port } = await server.start({ host: '127.0.0.1', port: 0, udpPort: 0 }));
});
after(async () => {
    await server.stop();
    fs.rmSync(path.dirname(folder), { recursive: true });
});

const connect = (options) => connectTo(port, options);
const enter = (login) => enterAt(port, login);

test('nonsense ends nothing', async () => {
    const game = await connect();
    for (const [event, json] of [
        ['f_cs_init_session', '{"sessionId":{"toString":1}}'], ['constructor', '{}'], ['__proto__', '{}'], ['cs_login', '[]'], ['cs_login', 'null'],
        ['cs_login', '{"code":1e300,"token":"x"}'], ['cs_login', '{"code":"__proto__"}'], ['cs_login', '{"code":{"__proto__":{"token":"x"}}}'],
    ]) game.say(event, json);
    game.say('f_ping', {});
    await game.heard('f_pong');
    game.leave();
    const codes = [];
    for (const device_id of ['a', 'b']) {
        const player = await enter({ code: 0, device_id });
        codes.push((await player.heard('sc_new_account')).code);
        player.leave();
    }
    assert.notEqual(codes[0], codes[1]);
    assert.ok(codes.every(Number.isSafeInteger));
});

test('nobody spoils the lists that others see', async () => {
    const spoiler = await enter({ code: 0, device_id: 'spoiler' }), reader = await enter({ code: 0, device_id: 'reader' });
    const { code } = await spoiler.heard('sc_new_account');
    for (const [userData, gameData] of [[{ displayName: 5 }, {}], [{}, { level: 1e15 }], [{}, { level: '9' }], [{}, { frame: null }], [{}, { levelStar: {} }]]) {
        spoiler.say('cs_update_data_compress', { data: pack({ userData: { code, ...userData }, gameData }), _id: '1', r: 2 });
        assert.equal((await spoiler.heard('cs_sc_response')).success, false);
    }
    for (const level of ['9', {}, 1e15]) spoiler.say('cs_complete_level', { level });
    reader.say('cs_search_user', { search: String(code) });
    assert.deepEqual((await reader.heard('sc_search_user')).users.map((user) => user.displayName), ['']);
    reader.say('cs_get_new_lb_data_compress', { leaderboardName: 1, leaderboardType: 1 });
    const { playerDatas } = unpack((await reader.heard('sc_get_new_player_lb_data_compress')).data);
    assert.ok(playerDatas.every(({ info, score }) => info.code !== code && Number.isInteger(score)));
    for (const game of [spoiler, reader]) game.leave();
});

test('what others write is short where it shows, and what nobody reads makes room', async (t) => {
    const writer = await enter({ code: 0, device_id: 'writer' });
    const { code } = await writer.heard('sc_new_account');
    const { mock: log } = t.mock.method(console, 'error', () => {});
    // Packed, all are short.
    for (const [letters, others, isTaken] of [[3000, 8_000_000, true], [5000, 0, false], [3000, 9_000_000, false]]) {
        log.resetCalls();
        const record = { userData: { code, displayName: 'é'.repeat(letters) }, gameData: {}, others: 'x'.repeat(others) };
        writer.say('cs_update_data_compress', { data: pack(record), _id: '1', r: 2 });
        assert.equal((await writer.heard('cs_sc_response')).success, isTaken, `${letters} ${others}`);
        assert.equal(log.callCount(), isTaken ? 0 : 1, 'who runs the server hears of a refusal');
    }
    writer.say('cs_search_user', { search: 'none' });
    writer.say('cs_user_basic_info', { code });
    assert.equal((await writer.heard('sc_user_basic_info')).userInfo.displayName, 'é'.repeat(24));
    const { received } = server.control;
    received.room = received.size + 50_000;
    for (let i = 0; i < 30; ++i) writer.say('cs_unknown', { text: 'x'.repeat(3000), i });
    writer.say('f_ping', {});
    await writer.heard('f_pong');
    assert.ok(received.size <= received.room && JSON.parse(received.list('cs_unknown')).at(-1).body.i === 29);
    writer.leave();
});

test('a connection holds little back', async () => {
    const game = await connect();
    game.say('f_cs_init_session', { sessionId: 'x'.repeat(1 << 20) });
    game.say('f_ping', {});
    await game.heard('f_pong');
    assert.ok([...server.links].every(({ sessionId }) => sessionId.length < 10_000));
    game.say('f_ping', { text: 'x'.repeat(3 << 20) });
    assert.ok(await Promise.race([game.gone.then(() => true), game.heard('f_pong').then(() => false)]));
});

test('games elsewhere play, and read or change nothing that is others\'', async () => {
    const gateway = 'kapigateway/abtestingservice/sdk-request/get-config';
    const doors = [['GET', 'event-log-v2'], ['GET', 'control'], ['POST', 'control', 'note x'], ['GET', gateway], ['PUT', gateway, '{"configs":{"A":"1"}}']];
    const open = [['POST', gateway, '{}'], ['POST', 'event-log-v2', '{"event":"a","data":"{}"}'], ['GET', 'sign_in?device=x'], ['GET', 'bundles/templates/home/home.yaml']];
    const statusOf = async ([method, path, body]) => (await fetch(`http://127.0.0.1:${port}/${path}`, { method, body, headers: { Connection: 'close' } })).status;
    for (const door of doors) assert.equal(await statusOf(door), 200, door.join(' '));
    const comeFromElsewhere = (socket) => Object.defineProperty(socket, 'remoteAddress', { value: '192.0.2.7' });
    server.http.prependListener('connection', comeFromElsewhere);
    for (const door of doors) assert.ok([403, 404].includes(await statusOf(door)), door.join(' '));
    for (const door of open) assert.equal(await statusOf(door), 200, door.join(' '));
    const game = await connect(), tomorrow = server.now() + 24 * 3600_000;
    game.say('f_ping', `{},${tomorrow}`, 1);
    await game.heard('f_pong');
    assert.ok(server.now() < tomorrow);
    game.leave();
    server.http.off('connection', comeFromElsewhere);
});

test('an account opens with its token alone', async () => {
    const owner = await enter({ code: 0, device_id: 'owner' });
    const { code, token } = await owner.heard('sc_new_account');
    for (const wrong of ['', undefined, 'x']) {
        const thief = await enter({ code, token: wrong, device_id: 'thief' });
        assert.notEqual((await thief.heard('sc_new_account')).code, code);
        thief.leave();
    }
    const again = await enter({ code, token, device_id: 'owner', sequence: 0 });
    await again.heard('sc_login');
    for (const game of [owner, again]) game.leave();
});

test('a profile is bound by who signed in with it, not by who names it', async () => {
    const ask = async (device) => (await fetch(`http://127.0.0.1:${port}/sign_in?device=${device}`)).json();
    const mine = await ask('mine'), other = await ask('other');
    const game = await enter({ code: 0, device_id: 'mine' });
    await game.heard('sc_new_account');
    const bind = (id, bind_token) => game.say('cs_bind_data', { bind_type: 'facebook', bind_id: id, bind_data: '', bind_token, _id: '1', r: 2 });
    for (const [id, token] of [[other.profile.id], [other.profile.id, mine.token], [mine.profile.id, mine.token.slice(0, -1) + 'z']]) {
        bind(id, token);
        assert.equal((await game.heard('cs_sc_response')).success, false);
    }
    bind(mine.profile.id, mine.token);
    assert.equal((await game.heard('sc_bind_data_rsp')).bind_status, 'FIRST_TIME');
    game.leave();
});

test('a guest who went on as somebody else comes back only if he has played on', async () => {
    const { profile, token: bind_token } = await (await fetch(`http://127.0.0.1:${port}/sign_in?device=friend`)).json();
    const push = async (game, code, sequence) => {
        game.say('cs_update_data_compress', { data: pack({ sequence, userData: { code }, gameData: { level: 2 } }), _id: '1', r: 2 });
        assert.ok((await game.heard('cs_sc_response')).success);
    };
    const bind = (game) => game.say('cs_bind_data', { bind_type: 'facebook', bind_id: profile.id, bind_data: '', bind_token });
    const friend = await enter({ code: 0, device_id: 'friend' }), guest = await enter({ code: 0, device_id: 'phone' });
    await push(friend, (await friend.heard('sc_new_account')).code, 1);
    bind(friend);
    await friend.heard('sc_bind_data_rsp');
    const { code } = await guest.heard('sc_new_account');
    await push(guest, code, 5);
    bind(guest);
    await guest.heard('sc_bind_data_update');

    const reinstalled = await enter({ code: 0, device_id: 'phone' });
    assert.notEqual((await reinstalled.heard('sc_new_account')).code, code);
    await push(guest, code, 6);
    const again = await enter({ code: 0, device_id: 'phone' });
    assert.equal(unpack((await again.heard('sc_update_all_data_compress')).data).userData.code, code);
    for (const game of [friend, guest, reinstalled, again]) game.leave();
});

test('of two records that were saved equally often the first one stands', async () => {
    const game = await enter({ code: 0, device_id: 'twins' });
    const { code, token } = await game.heard('sc_new_account');
    game.say('cs_update_data_compress', { data: pack({ sequence: 3, save: 'a', userData: { code } }), _id: '1', r: 2 });
    await game.heard('cs_sc_response');
    for (const [save, answer] of [['b', 'sc_update_all_data_compress'], ['a', 'sc_login'], [undefined, 'sc_login']]) {
        const other = await enter({ code, token, sequence: 3, save });
        await other.heard(answer);
        other.leave();
    }
    game.leave();
});

test('web pages reach nothing, and the data folder is its owner\'s', async () => {
    const headers = { Origin: 'http://example.org' };
    await assert.rejects(connect({ headers }));
    const store = await (await fetch(`http://127.0.0.1:${port}/store`)).json();
    for (const address of [`${port}/store`, `${port}/control`, `${port}/sign_in?device=x`, `${port}/event-log-v2`, `${store.port}/open`])
        assert.equal((await fetch(`http://127.0.0.1:${address}`, { headers })).status, 403, address);
    assert.equal(fs.statSync(folder).mode & 0o077, 0);
});
