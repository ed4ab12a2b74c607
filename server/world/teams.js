// The teams of this world and their chat rooms: 20 of people who only exist here, and those that players make.
import { pack } from '../compressed.js';
import { countWins, isPerson } from '../people.js';
import { profileOf } from '../profiles.js';
import { Chats, maxHelps } from './chats.js';
import { phrases } from './phrases.js';
import { demand, Refusal } from '../refusal.js';
import { makeHistory } from './team_life.js';

const maxMembers = 30, logos = 16;
const hour = 3600_000, week = 7 * 24 * hour;
const leaders = ['owner', 'co-owner'];

const names = ['Night Owls', 'Blue Wolves', 'Dragon Den', 'Lion Pride', 'Shark Bay', 'Fox Hole', 'Pandas', 'Unicorns', 'Honey Bees', 'Lucky Frogs',
    'Tiger Tails', 'Ice Walkers', 'Deep Eight', 'Night Raiders', 'Quick Rabbits', 'Moon Riders', 'Puzzle Pals', 'Hole in One', 'Sunday Club', 'Star Eaters'];
const sizes = [27, 30, 18, 24, 9, 12, 29, 21, 16, 25, 8, 22, 19, 26, 14, 28, 11, 23, 17, 20];

export class Teams extends Chats {
    // The one of this server.
    static of(server) {
        return (server.teams ??= new Teams(server));
    }

    constructor(server) {
        super(server);
        this.kept = server.store.shared('teams', { last: 0, teams: {}, memberOf: {} });
        this.listeners = [];  // { left(team, member), bought(team, code, pack) }: for features that count what teams do
        if (this.kept.last === 0) this.makeWorld();
    }
    report(what, ...about) {
        for (const listener of this.listeners) listener[what]?.(...about);
    }

    get all() {
        return Object.values(this.kept.teams);
    }
    find(code) {
        return this.kept.teams[code];
    }
    ofMember(code) {
        return this.find(this.kept.memberOf[code]);
    }
    isFull(team) {
        return team.members.length >= maxMembers;
    }
    setting(name, otherwise) {
        return Number(this.server.gateway.response.configs[name] ?? otherwise);
    }

    // --- The world's own teams

    makeWorld() {
        const now = this.server.now();
        names.forEach((name, i) => {
            const members = Array.from({ length: sizes[i] }, (_, k) => i * maxMembers + k + 1);
            const team = this.found(members[0], {
                name, avatar_id: i % logos, description: phrases.at(-1)[i % phrases[0].length], open: i !== 2, required_level: 50 + (i % 4) * 5,
            });
            for (const code of members.slice(1)) this.add(team, code);
            team.members[1].role = 'co-owner';
            for (const [k, member] of team.members.entries())
                Object.assign(member, { helps_made: 96 - k * 3, helps_received: 40 - k, since: now - (40 - k) * 24 * hour });
            team.weekly_helps = 300 - i * 11;
        });
    }

    // --- Members

    nameOf(code) {
        return profileOf(this.server, code)?.displayName || 'Somebody';
    }

    found(owner, { name, avatar_id, description, open, required_level }) {
        const code = ++this.kept.last;
        const team = this.kept.teams[code] = {
            code, name, avatar_id, description, open, required_levels: required_level, gone: 0, weekly_helps: 0, week: 0,
            members: [], requests: [], messages: [], lastMessage: 0,
        };
        this.add(team, owner, 'owner');
        return team;
    }

    add(team, code, role = 'member') {
        demand(!this.isFull(team), 'This team is full');
        team.members.push({ code, role, contribution: 0, helps_made: 0, helps_received: 0, since: this.server.now() });
        this.kept.memberOf[code] = team.code;
        const player = this.server.player(code);
        if (player) player.state('seen').hadTeam = true;
        for (const other of this.all) {  // whoever is in a team waits for no other one
            if (!other.requests.includes(code)) continue;
            other.requests = other.requests.filter((one) => one !== code);
            for (const message of other.messages.filter((one) => one.room_message_type === 'JOIN_REQUEST' && one.sender_code === code)) this.close(other, message);
        }
    }

    remove(team, code) {
        const gone = team.members.find((member) => member.code === code);
        this.report('left', team, gone);
        team.gone += this.pointsOf(gone);
        team.members = team.members.filter((member) => member !== gone);
        delete this.kept.memberOf[code];
        if (team.members.length === 0) {
            delete this.kept.teams[team.code];
            return;
        }
        if (gone.role !== 'owner') return;
        const oldest = (members) => members.sort((a, b) => (a.roleSince ?? a.since) - (b.roleSince ?? b.since))[0];
        const heir = oldest(team.members.filter((member) => member.role === 'co-owner'))
            ?? this.byPoints(team)[0].member;
        heir.role = 'owner';
        this.say(team, `${this.nameOf(heir.code)} leads the team now`);
    }

    memberOf(team, code) {
        return team?.members.find((member) => member.code === code);
    }

    contribute(code, points) {
        const member = this.memberOf(this.ofMember(code), code);
        if (member) member.contribution += points;
    }

    // The people's levels count too.
    pointsOf({ code, contribution, since }) {
        return contribution + (isPerson(code) ? this.points(0) * countWins(code, since, this.server.now()) : 0);
    }
    byPoints(team) {
        return team.members.map((member) => ({ member, points: this.pointsOf(member) })).sort((a, b) => b.points - a.points);
    }

    // --- What games are told

    info(team, forPlayer) {
        const thisWeek = Math.floor(this.server.now() / week);
        const members = this.byPoints(team);
        return {
            code: team.code, avatar_id: team.avatar_id, name: team.name, description: team.description, open: team.open,
            num_member: members.length, max_member: maxMembers,
            contribution: members.reduce((sum, { points }) => sum + points, team.gone),
            weekly_helps: team.week && team.week !== thisWeek ? 0 : team.weekly_helps,
            required_levels: team.required_levels, owner_code: team.members.find(({ role }) => role === 'owner').code,
            requested: team.requests.includes(forPlayer), teamLeagueRank: 0,
            member_infos: members.map(({ member: { code, role, helps_made, helps_received }, points: contribution }) => {
                const profile = profileOf(this.server, code) ?? {};
                return {
                    code, role, contribution, helps_made, helps_received, level: profile.level ?? 1, name: profile.displayName ?? '',
                    avatar_id: profile.avatar_id, avatar_url: profile.avatar_url ?? '', country_code: profile.country_code ?? '',
                    frame_id: profile.avatar_frame ?? 0, frame_expiration: profile.avatar_frame_expiration ?? -1,
                    nameStyleData: profile.nameStyleData ?? { form: 0, expiration: -1 }, last_login: this.lastLogin(code),
                };
            }),
        };
    }

    // Beside a player's name
    badgeOf(code) {
        const { code: team_code, avatar_id: team_avatar, name: team_name } = this.ofMember(code) ?? { code: 0, avatar_id: 0, name: '' };
        return { team_code, team_avatar, team_name };
    }

    // On a row of a list
    brief(code) {
        const { name: teamName, avatar_id: teamAvatar, members } = this.find(code);
        return { teamCode: Number(code), teamName, teamAvatar, numOfMembers: members.length, maxMembers };
    }

    lastLogin(code) {
        if (this.server.isOnline(code)) return this.server.now();
        return this.server.player(code)?.state('seen').at ?? this.server.now() - (code * 7919) % (9 * 24 * hour);
    }

    // Code 0 is "no team".
    tell(code, team = this.ofMember(code)) {
        const isOwn = team === this.ofMember(code);
        this.server.sendTo(code, 'sc_team_info_compress', { data: pack(team ? this.info(team, code) : { code: 0 }), my_team: isOwn });
    }

    tellMembers(team) {
        for (const { code } of team.members) if (this.server.isOnline(code)) this.tell(code);
    }

    // --- What members do. Whoever may not is told why.

    join(code, level, team) {
        demand(team, 'This team is gone');
        demand(!this.ofMember(code), 'You are in a team already');
        if (team.messages.length === 0 && isPerson(team.members[0].code)) makeHistory(this, team, 70);
        demand(level >= team.required_levels, `Reach Level ${team.required_levels} to join teams!`);
        demand(!this.isFull(team), 'This team is full');
        if (team.open) return this.welcome(team, code);
        if (team.requests.includes(code)) return;
        this.request(team, code);
    }

    request(team, code, quiet = false) {
        team.requests.push(code);
        this.post(team, code, 'JOIN_REQUEST', '', { quiet });
    }

    welcome(team, code) {
        this.add(team, code);
        this.say(team, `${this.nameOf(code)} joined the team`);
        this.tellMembers(team);
    }

    leave(code) {
        const team = this.ofMember(code);
        demand(team, 'You are in no team');
        this.remove(team, code);
        if (!this.find(team.code)) return;
        this.say(team, `${this.nameOf(code)} left the team`);
        this.tellMembers(team);
    }

    dismiss(by, code) {
        const team = this.ofMember(by), role = this.memberOf(team, by)?.role, member = this.memberOf(team, code);
        demand(leaders.includes(role), 'Only leaders can do this');
        demand(member && code !== by, 'This player is not in your team');
        demand(role === 'owner' || member.role === 'member', 'Only the leader can do this');
        this.remove(team, code);
        this.say(team, `${this.nameOf(code)} was removed from the team`);
        this.tell(code);
        this.tellMembers(team);
    }

    setRole(by, code, from, to) {
        const team = this.ofMember(by), member = this.memberOf(team, code);
        demand(this.memberOf(team, by)?.role === 'owner', 'Only the leader can do this');
        demand(member && code !== by, 'This player is not in your team');
        demand(member.role === from, from === 'member' ? 'This player is a co-leader already' : 'This player is no co-leader');
        member.role = to;
        member.roleSince = this.server.now();
        this.tellMembers(team);
    }

    interact(code, { room_message_uuid: uuid, room_message_interact_content: content }) {
        const team = this.ofMember(code), message = team?.messages.find((one) => one.room_message_uuid === uuid);
        const player = this.server.player(code), granted = player?.state('teamGrants', {});
        // A game that missed the answer asks again, perhaps after its player has left.
        if (granted && Object.hasOwn(granted, uuid)) {
            if (message) this.send(code, message);
            return;
        }
        demand(message && !message.closed, 'This message is gone');
        if (message.room_message_type === 'HELP') this.help(team, message, code);
        else if (message.room_message_type === 'GIFT') this.claim(team, message, code);
        else if (message.room_message_type === 'JOIN_REQUEST') return this.answer(team, message, content);
        else throw new Refusal('There is nothing to do here');
        if (granted) granted[uuid] = this.server.now();
    }

    help(team, message, code) {
        const content = JSON.parse(message.room_message_content), asker = message.sender_code;
        demand(asker !== code, 'You cannot help yourself');
        if (content.helper_codes.includes(code)) return;
        demand(content.num_helps < content.max_helps, 'This player has got enough help');
        content.helper_codes.push(code);
        content.num_helps = content.helper_codes.length;
        this.memberOf(team, code).helps_made++;
        const helped = this.memberOf(team, asker);
        if (helped) helped.helps_received++;
        const thisWeek = Math.floor(this.server.now() / week);
        team.weekly_helps = team.week && team.week !== thisWeek ? 1 : team.weekly_helps + 1;
        team.week = thisWeek;
        this.contribute(code, this.points(1));
        this.server.player(code)?.count('help', 'made');
        this.server.player(asker)?.count('help', 'received');
        this.offerLife(code, asker);
        this.change(team, message, JSON.stringify(content));
        this.spread(team, message);
    }

    offerLife(from, to) {
        if (!this.server.player(to)) return;
        const offers = (this.server.store.shared('offeredLives')[to] ??= []);
        offers.push({ player_code: from, player_name: this.nameOf(from) });
        this.server.sendTo(to, 'sc_free_lives_data', { data: offers });
    }

    // For a beaten level, and for a help.
    points(what) {
        const text = this.server.gateway.response.configs.TEAM_CONTRIBUTION_CONFIG ?? '5|1';
        return Number(text.split('|')[what]) || 0;
    }

    postGift(team, sender, pack, quiet = false) {
        if (!quiet) this.report('bought', team, sender, pack);
        return super.postGift(team, sender, pack, quiet);
    }

    claim(team, message, code) {
        demand(message.expired_date > this.server.now(), 'This gift is gone');
        demand(message.sender_code !== code, 'This gift is for the others');
        (message.claimed ??= []).push(code);
        this.change(team, message, message.room_message_content);
        this.send(code, message);
    }

    answer(team, message, content) {
        const code = message.sender_code;
        demand(content === 'accept' || content === 'refuse', 'Accept or refuse?');
        if (content === 'accept') {
            demand(!this.ofMember(code), 'This player is in another team by now');
            this.welcome(team, code);  // this closes the request
        }
        team.requests = team.requests.filter((one) => one !== code);
        this.close(team, message);
        if (content === 'refuse') this.tell(code, team);
    }

    ask(code) {
        const team = this.ofMember(code), member = this.memberOf(team, code);
        demand(member, 'You are in no team');
        const wait = this.setting('TIME_REQUEST_HELP', 4) * hour;
        demand(this.server.now() - (member.askedAt ?? 0) >= wait, 'Please wait!');
        member.askedAt = this.server.now();
        for (const old of team.messages.filter((one) => one.room_message_type === 'HELP' && one.sender_code === code)) old.closed = true;
        this.postHelp(team, code);
    }

    write(code, text) {
        const team = this.ofMember(code);
        demand(team, 'You are in no team');
        demand(text.trim(), 'Write something');
        demand([...text].length <= 500, 'This message is too long');
        this.post(team, code, 'TEXT', text);
    }
}
