import assert from 'node:assert/strict';
import test from 'node:test';
import { unpack } from '../../server/compressed.js';
import { confirmed, eventStatus, requests, setUp } from '../../server/features/tower_climb.js';
import { isPerson } from '../../server/people.js';
import { FakeServer, day, minute } from './fake_server.js';

// The first day of an edition
const monday = Date.UTC(2026, 0, 5 + 5 * 50, 9);

const stateOf = (player) => player.state('tower_climb');

class Tower {
    constructor(changes = {}) {
        this.server = new FakeServer(monday);
        Object.assign(this.server.store.shared('tower_climb'), changes);
        setUp(this.server);
        this.sent = [];
    }
    join(code) {
        const player = this.server.addPlayer(code);
        assert.equal(requests.cs_join_tower_climb(this.context(player)), undefined);
        return player;
    }
    context(player) {
        return { server: this.server, player, now: this.server.now(), send: (event, body) => this.sent.push([event, body]) };
    }
    data(player) {
        requests.cs_get_tower_climb_data(this.context(player));
        return unpack(this.sent.at(-1)[1].data);
    }
    ask(player, name, body) {
        return requests[`cs_${name}`](this.context(player), body);
    }
    roll(player, dice, floor) {
        const answer = this.ask(player, 'roll_tower_climb', { dice, floor });
        const result = answer ? undefined : this.sent.at(-1)[1];
        if (result) confirmed(this.context(player), result._id);
        return result ?? answer;
    }
}

test('rivals climb as fast as the player and are below the top until the last day', () => {
    const tower = new Tower();
    const player = tower.join(1001);
    let before = tower.data(player).playerData;
    assert.equal(before.length, 19);
    for (let hour = 1; hour < 24 * 4; hour += 5) {
        tower.server.time += 5 * 60 * minute;
        const { playerData } = tower.data(player);
        for (const { data, floor } of playerData) {
            assert.ok(floor >= before.find((one) => one.data.code === data.code).floor, 'nobody goes down by himself');
            assert.ok(floor < 1000);
        }
        before = playerData;
    }
    assert.ok(before.some(({ floor }) => floor > 300));
});

test('a roll is refused from another floor, and comes again until the game confirms it', () => {
    const tower = new Tower({ dice: 20, faces: [4, 6] });
    const player = tower.join(1001);
    tower.data(player);
    assert.deepEqual(tower.ask(player, 'roll_tower_climb', { dice: 3, floor: 7 }), { success: false, message: '' });
    tower.ask(player, 'roll_tower_climb', { dice: 3, floor: 0 });
    const [, result] = tower.sent.at(-1);
    assert.equal(result.step, 12);
    assert.equal(tower.ask(player, 'roll_tower_climb', { dice: 3, floor: 12 }).success, false);
    assert.equal(tower.data(player).myData.floor, 12);
    assert.deepEqual(tower.sent.at(-2)[1], result);
    confirmed(tower.context(player), result._id);
    assert.equal(tower.roll(player, 10, 12).step, 60);
    assert.equal(tower.data(player).dice, 7);
});

test('who stands where the player lands falls 5 to 15 floors, never below a checkpoint, and hears of it', () => {
    const tower = new Tower({ dice: 99, faces: [6, 1], floor: 100 });
    const [mia, leo] = [tower.join(1001), tower.join(1002)];
    assert.equal(tower.data(mia).playerData.filter(({ data }) => !isPerson(data.code)).length, 1, 'they share a group');
    assert.deepEqual(tower.roll(mia, 3, 100).playerko, []);
    tower.data(leo);
    tower.server.store.shared('tower_climb').faces = [6];
    assert.deepEqual(tower.roll(leo, 3, 100).playerko, [1001]);
    const { myData, lastStep, playerKickData } = tower.data(mia);
    assert.ok(myData.floor >= 103 && myData.floor <= 113);
    assert.deepEqual([lastStep, playerKickData.data.code], [myData.floor, 1002]);
    assert.equal(tower.data(mia).lastStep, -1);
    for (const [player, kick] of [[mia, 1], [leo, 0]]) {
        tower.ask(player, 'get_tower_climb_history');
        assert.deepEqual(unpack(tower.sent.at(-1)[1].history).historyData.map((row) => [row.kick, row.floor]), [[kick, myData.floor]]);
    }
    assert.equal(tower.roll(mia, 3, 118).success, false, 'he was pushed from there');
});

test('nobody hears in his next tower of a push in the last one', () => {
    const tower = new Tower({ dice: 99, faces: [6, 6], floor: 100 });
    const [mia, leo] = [tower.join(1001), tower.join(1002)];
    for (const player of [mia, leo]) {
        tower.data(player);
        tower.roll(player, 3, 100);
    }
    tower.server.time += 12 * day;
    assert.equal(tower.ask(mia, 'join_tower_climb'), undefined);
    assert.equal(tower.data(mia).lastStep, -1);
});

test('a face that meets somebody comes every other time', () => {
    const tower = new Tower({ dice: 1e6, rivals: [5] });
    const player = tower.join(1001);
    let met = 0;
    for (let i = 0; i < 2000; ++i) {
        for (const seat of tower.server.store.shared('groups').tower_climb.all[1].seats) seat.code === 1001 ? seat.floor = 0 : seat.stays !== undefined && (seat.stays = 5);
        tower.data(player);
        met += tower.roll(player, 1, 0).playerko.length;
    }
    assert.ok(met > 850 && met < 1150, `${met} of 2000`);
});

test('an earned reward stays after race and event', () => {
    const tower = new Tower({ dice: 10, faces: [6], floor: 140 });
    const player = tower.join(1001);
    const status = () => eventStatus(tower.context(player)).towerClimbStatus.status;
    tower.roll(player, 10, 140);
    tower.server.time += 12 * day;
    assert.equal(status(), 1);
    assert.equal(tower.ask(player, 'finish_tower_climb').success, false);
    assert.equal(tower.ask(player, 'claim_tower_climb_reward', { index: 2 }).success, false);
    assert.equal(tower.ask(player, 'claim_tower_climb_reward', { index: 1 }), undefined);
    assert.equal(tower.ask(player, 'claim_tower_climb_reward', { index: 1 }).success, false);
    assert.equal(tower.ask(player, 'finish_tower_climb'), undefined);
    assert.equal(status(), 0);
});

test('a claim whose answer got lost is told again, however late, and for an hour', () => {
    const tower = new Tower({ floor: 140 });
    const player = tower.join(1001);
    tower.data(player);
    stateOf(player).claimed = [];
    assert.equal(tower.ask(player, 'claim_tower_climb_reward', { index: 0 }), undefined);
    for (const wait of [12 * day, 59 * minute]) {
        tower.server.time += wait;
        assert.equal(tower.data(player).rewardData[0].claim, 1);
    }
    tower.server.time += minute;
    assert.equal(eventStatus(tower.context(player)).towerClimbStatus.status, 0);
});
