// Teams: who is in which one, and who may do what there. "team WHAT [TEXT]" on /control lets somebody in the teams of all
// players who are online do something at once:
//
//   write [TEXT] | ask | help | join | buy [PRODUCT]
//   answer [refuse]        those who wait to be let in
//   chatter COUNT          so many old messages more
//   quiet | busy           whether its people do such things by themselves
import { pack } from '../compressed.js';
import { levelOf } from '../profiles.js';
import { isGift } from '../world/chats.js';
import { Refusal } from '../refusal.js';
import { act, live } from '../world/team_life.js';
import { Teams } from '../world/teams.js';

const shuffled = (list) => list.map((one) => [Math.random(), one]).sort(([a], [b]) => a - b).map(([, one]) => one);

const check = (teams, player, { name, description, required_level, avatar_id }) => {
    const lowest = teams.setting('TEAM_UNLOCK_LEVEL', 50), level = levelOf(player);
    if (!/^.{4,21}$/.test(name)) throw new Refusal('The name must have a length of 4-21 characters');
    if (!/^[a-zA-Z0-9_ ]*$/.test(name)) throw new Refusal('The name cannot contain special characters');
    if (typeof description !== 'string' || [...description].length > 200) throw new Refusal('The description is too long');
    if (!(avatar_id >= 0)) throw new Refusal('There is no such logo');
    if (level < lowest) throw new Refusal(`Reach Level ${lowest} to join teams!`);
    if (required_level < lowest || required_level > level) throw new Refusal('This level is not possible');
};

export const requests = Object.fromEntries(Object.entries({
    cs_team_create(teams, { player }, body) {
        check(teams, player, body);
        if (teams.ofMember(player.code)) throw new Refusal('You are in a team already');
        if (teams.all.some(({ name }) => name.toLowerCase() === body.name.toLowerCase())) throw new Refusal('This name is taken');
        const team = teams.found(player.code, body);
        teams.say(team, `${teams.nameOf(player.code)} founded the team`);
        return { message: String(team.code) };
    },
    cs_edit_team_info(teams, { player }, body) {
        const team = teams.ofMember(player.code);
        if (!['owner', 'co-owner'].includes(teams.memberOf(team, player.code)?.role)) throw new Refusal('Only leaders can do this');
        const kept = body.required_level === team.required_levels;  // a co-leader may be below it
        check(teams, player, { ...body, name: team.name, required_level: kept ? Math.min(body.required_level, levelOf(player)) : body.required_level });
        Object.assign(team, { avatar_id: body.avatar_id, description: body.description, open: body.open, required_levels: body.required_level });
        teams.tellMembers(team);
    },
    cs_team_info_compress(teams, { player }, { team_code }) {
        teams.tell(player.code, team_code ? teams.find(team_code) : undefined);
    },
    cs_team_join_req(teams, { player }, { team_code }) {
        teams.join(player.code, levelOf(player), teams.find(team_code));
    },
    cs_team_leave: (teams, { player }) => teams.leave(player.code),
    cs_team_search(teams, { send }, { team_name }) {
        const found = team_name ? teams.all.filter(({ name }) => name.toLowerCase().includes(team_name.trim().toLowerCase())) : shuffled(teams.all);
        send('sc_team_search', { team_infos: found.slice(0, 20).map((team) => ({ ...teams.info(team), member_infos: [] })) });
    },
    cs_team_new_random_list_compress(teams, { send }) {
        const cards = shuffled(teams.all).slice(0, 12).map((team) => teams.info(team))
            .map(({ code, avatar_id, name, num_member, max_member }) => ({ code, avatar_id, name, num_member, max_member }));
        send('sc_team_new_random_list_compress', { data: pack(cards) });
    },
    cs_team_random_list_compress(teams, { send }) {
        send('sc_team_random_list_compress', { data: pack(shuffled(teams.all).slice(0, 12).map((team) => teams.info(team))) });
    },
    cs_set_co_leader: (teams, { player }, { member_code }) => teams.setRole(player.code, member_code, 'member', 'co-owner'),
    cs_remove_co_leader: (teams, { player }, { member_code }) => teams.setRole(player.code, member_code, 'co-owner', 'member'),
    cs_team_remove_member: (teams, { player }, { member_code }) => teams.dismiss(player.code, member_code),

    cs_complete_level(teams, { player }, { level }) {
        player.state('levels').beaten = level;
        teams.contribute(player.code, teams.points(0));
    },
    cs_buy_inapp(teams, { player }, { productId }) {
        const team = teams.ofMember(player.code);
        if (team && isGift(productId)) teams.postGift(team, player.code, productId);
    },

    // --- Their chat
    cs_room_join: () => {},
    cs_room_leave: () => {},
    cs_get_room_messages_compress(teams, { player, send }, { room_type, page }) {
        const team = teams.ofMember(player.code);
        const none = { room_type, room_id: '', page, total_pages: 0, messages: [] };
        send('sc_get_room_messages_compress', { data: pack(team && room_type === 'TEAM' ? teams.page(team, player.code, Math.max(0, page)) : none) });
    },
    cs_room_message_create(teams, { player }, { room_message_type, room_message_content }) {
        if (room_message_type === 'HELP') teams.ask(player.code);
        else if (room_message_type === 'TEXT') teams.write(player.code, room_message_content);
        else throw new Refusal('Nobody can write this');
    },
    cs_room_message_interact: (teams, { player }, body) => teams.interact(player.code, body),
    cs_room_message_get_all(teams, { player, send }, { room_type, room_id, last_room_message_update_id: last }) {
        const team = room_type === 'TEAM' && teams.ofMember(player.code);
        const messages = team ? teams.page(team, player.code, 0).messages.filter((one) => one.room_message_update_id > last) : [];
        send('sc_room_message_get_all', { room_type, room_id, messages });
    },
}).map(([event, act]) => [event, (context, body) => act(Teams.of(context.server), context, body)]));

// Who was let in or removed while his game was closed learns it now. What his game knows isn't known here.
export const welcome = ({ server, player }) => {
    const seen = player.state('seen');
    seen.at = server.now();
    if (seen.hadTeam) Teams.of(server).tell(player.code);
};

export const commands = {
    team(server, what, text) {
        const teams = Teams.of(server);
        if (what === 'quiet' || what === 'busy') teams.kept.quiet = what === 'quiet';
        else act(teams, what, text);
        server.store.saveSoon();
    },
};

export const setUp = (server) => {
    server.everySecond(() => {
        try {
            live(Teams.of(server));
        } catch (error) {
            if (!(error instanceof Refusal)) throw error;  // somebody wanted what he may not
        }
    });
};
