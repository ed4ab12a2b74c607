// Teams of the stand-in server's world: who may do what, and what each member is told.
import assert from 'node:assert/strict';
import test from 'node:test';
import { unpack } from '../../server/compressed.js';
import { pageSize } from '../../server/world/chats.js';
import { Refusal } from '../../server/refusal.js';
import { Teams } from '../../server/world/teams.js';
import { FakeServer, day } from './fake_server.js';

const [owner, second, third, guest] = [1001, 1002, 1003, 1004];

const begin = ({ open = true } = {}) => {
    const server = new FakeServer(Date.UTC(2026, 9, 14, 18));
    for (const code of [owner, second, third, guest]) server.addPlayer(code);
    const teams = Teams.of(server);
    const team = teams.found(owner, { name: 'Ours', avatar_id: 1, description: 'x', open, required_level: 50 });
    const told = (code, event = 'sc_room_message') => server.sent.filter((one) => one.code === code && one.event === event).map(({ body }) => body);
    const press = (code, message, content = '') => teams.interact(code, { room_message_uuid: message.room_message_uuid, room_message_interact_content: content });
    return { server, teams, team, told, press };
};
const refused = (act, why) => assert.throws(act, (error) => error instanceof Refusal && (!why || error.message === why));

test('whoever may not do something is refused', () => {
    const { teams, team } = begin();
    refused(() => teams.join(second, 49, team));
    for (const code of [second, third]) teams.join(code, 50, team);
    refused(() => teams.join(second, 50, team));
    refused(() => teams.dismiss(second, third));
    refused(() => teams.setRole(second, third, 'member', 'co-owner'));
    teams.setRole(owner, second, 'member', 'co-owner');
    refused(() => teams.dismiss(second, owner));
    refused(() => teams.dismiss(second, second));
    teams.dismiss(second, third);
    assert.equal(teams.ofMember(third), undefined);
});

test('when the owner leaves, a co-leader follows, else the best member; an empty team ends', () => {
    const { teams, team } = begin();
    for (const code of [second, third, guest]) teams.join(code, 50, team);
    teams.contribute(third, 100);
    teams.setRole(owner, guest, 'member', 'co-owner');
    const next = [guest, third, second];
    for (const [i, code] of [owner, ...next].entries()) {
        teams.leave(code);
        if (i < next.length) assert.equal(teams.memberOf(team, next[i]).role, 'owner');
    }
    assert.equal(teams.find(team.code), undefined);
});

test('a closed team is asked; a refused player may ask again', () => {
    const { teams, team, told, press } = begin({ open: false });
    const asks = (code) => {
        teams.join(code, 50, team);
        teams.join(code, 50, team);
        return told(owner).findLast(({ message }) => message.room_message_type === 'JOIN_REQUEST').message;
    };
    press(owner, asks(second), 'refuse');
    const info = unpack(told(second, 'sc_team_info_compress').at(-1).data);
    assert.deepEqual([info.code, info.requested], [team.code, false]);
    press(owner, asks(second), 'accept');
    assert.equal(told(second, 'sc_team_info_compress').at(-1).my_team, true);
    assert.equal(teams.page(team, owner, 0).messages.filter((one) => one.room_message_type === 'JOIN_REQUEST').length, 0);
});

test('a help and a gift count once, however often a game asks', () => {
    const { server, teams, team, told, press } = begin();
    for (const code of [second, third]) teams.join(code, 50, team);
    teams.ask(owner);
    refused(() => teams.ask(owner), 'Please wait!');
    const help = told(second).at(-1).message;
    refused(() => press(owner, help));
    press(second, help);
    press(second, help);
    assert.equal(JSON.parse(told(second).at(-1).message.room_message_content).num_helps, 1);
    assert.equal(server.store.shared('offeredLives')[owner].length, 1);
    assert.equal(server.player(second).state('help').made, 1);

    const gift = teams.postGift(team, owner, 'team_collection_offer_9_99');
    const before = told(third).length;
    press(second, gift);
    teams.leave(second);
    press(second, gift);
    assert.equal(told(third).slice(before).filter(({ message }) => message.room_message_type === 'GIFT').length, 0, 'only who claimed it hears of it');
    server.time += 2 * day;
    refused(() => press(third, gift), 'This gift is gone');
});

test('pages never slip when messages are answered, and every message is on one', () => {
    const { teams, team } = begin();
    for (let i = 0; i < 3 * pageSize; ++i) teams.post(team, i % 7 ? owner : guest, i % 7 ? 'TEXT' : 'JOIN_REQUEST', String(i));
    const first = teams.page(team, owner, 0).messages;
    for (const message of team.messages.filter((one) => one.room_message_type === 'JOIN_REQUEST')) teams.close(team, message);
    const rest = [1, 2].flatMap((page) => teams.page(team, owner, page).messages);
    const texts = [...first, ...rest].filter((one) => one.room_message_type === 'TEXT').map((one) => Number(one.room_message_content));
    assert.deepEqual(texts, Array.from({ length: 3 * pageSize }, (_, i) => 3 * pageSize - 1 - i).filter((i) => i % 7));
});
