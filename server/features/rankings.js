// The rankings' page, and the week's board after each level. "week 40 15 15" on /control gives the others of each player's
// group these points; "share week {"eventMinutes": 5}" makes a shorter week that begins now.
import { card } from '../cards.js';
import { pack } from '../compressed.js';
import { refuse } from '../refusal.js';
import { friendsOf } from '../world/friends.js';
import { best, countryOf, countryOfTeam, everybody, pointsOf, ranked, rankedTeams, rankedTeamsOfWeek, week, Weeks } from '../world/rankings.js';
import { Teams } from '../world/teams.js';

const [ofPlayers, ofTeams, ofFriends] = [1, 2, 3];
const national = 3;

const playerEntry = (server, { code, rank, score }) =>
    ({ info: card(server, code, 'info'), rank, score, ...Teams.of(server).badgeOf(code) });

const teamEntry = (server, { code, rank, score }) => ({ teamBasicInfo: Teams.of(server).brief(code), rank, score });

const playersBoard = (server, player, codes) => {
    const all = ranked(codes, (code) => pointsOf(server, code));
    return { playerDatas: best(all).map((one) => playerEntry(server, one)), myData: playerEntry(server, all.find(({ code }) => code === player.code)) };
};

// Whoever is in no team has no entry of his own.
const teamsBoard = (server, player, all) => {
    const own = Teams.of(server).ofMember(player.code)?.code, mine = all.find(({ code }) => code === own);
    return { teamDatas: best(all).map((one) => teamEntry(server, one)), ...(mine && { myData: teamEntry(server, mine) }) };
};

export const requests = {
    cs_get_new_lb_data_compress({ server, player, send }, { leaderboardName, leaderboardType }) {
        const answer = (event, board) => send(event, { data: pack({ leaderboardName, leaderboardType, ...board }) });
        if (leaderboardName === ofTeams) {
            const home = countryOf(server, player.code);
            const teams = Teams.of(server).all.filter((team) => leaderboardType !== national || countryOfTeam(server, team) === home);
            return answer('sc_get_team_leaderboard_data_compress', teamsBoard(server, player, rankedTeams(server, teams)));
        }
        if (leaderboardName !== ofPlayers && leaderboardName !== ofFriends) return refuse('There is no such ranking');
        const home = leaderboardType === national && countryOf(server, player.code);
        const codes = leaderboardName === ofFriends ? [player.code, ...friendsOf(server, player.code)]
            : everybody(server).filter((code) => !home || code === player.code || countryOf(server, code) === home);
        answer('sc_get_new_player_lb_data_compress', playersBoard(server, player, codes));
    },

    cs_get_new_ranking_data_compress({ server, player, send }, { rankingType }) {
        send('sc_get_team_ranking_data_compress', { data: pack({ rankingType, ...teamsBoard(server, player, rankedTeamsOfWeek(server)) }) });
    },

    cs_get_weekly_leaderboard({ server, player, send }) {
        const weeks = Weeks.of(server), all = weeks.standing(weeks.groupOf(player));
        send('sc_get_weekly_leaderboard', { data: pack({
            rankingType: 0, timeEnd: week(server).end, playerDatas: best(all).map((one) => playerEntry(server, one)),
            myData: playerEntry(server, all.find(({ code }) => code === player.code)),
        }) });
    },

    cs_get_weekly_leaderboard_ranking({ server, player, send }) {
        const weeks = Weeks.of(server);
        weeks.groupOf(player);
        const [over] = weeks.finished(player);
        send('get_weekly_leaderboard_ranking', { rankingData: over ? {
            timeEnd: over.timeEnd, myEndData: playerEntry(server, over.mine),
            myTeamEndData: over.myTeam && Teams.of(server).find(over.myTeam.code) ? teamEntry(server, over.myTeam) : null,
        } : { timeEnd: week(server).end, myEndData: null, myTeamEndData: null } });
    },

    cs_claim_weekly_leaderboard_reward({ server, player }, { index }) {
        const finished = Weeks.of(server).finished(player);
        if (finished[0]?.mine.rank !== index) return refuse('There is nothing to claim');
        finished.shift();
    },
};

export const commands = {
    week: (server, first, more) => Weeks.of(server).setRivals(`${first} ${more}`.trim().split(/\s+/).map(Number)),
};
