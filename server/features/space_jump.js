// The space jump: fifty start, and who wins seven levels in a row shares the prize. The others jump in step with the player:
// with each of his counted wins everybody who is still in passes or falls, by his strength.
//
// "share space_jump" changes how it runs: { eventMinutes, cooldownMinutes, players, coins, fall }, the last one being the
// share of those who fall each time.
import { card } from '../cards.js';
import { pack } from '../compressed.js';
import { edition, settingsOf } from '../editions.js';
import { companyOf } from '../groups.js';
import { chance, habitsOf, isPerson } from '../people.js';
import { refuse } from '../refusal.js';

const goal = 7;
const defaults = { eventMinutes: 3 * 24 * 60, cooldownMinutes: 24 * 60, players: 50, coins: 3000, fall: 0.3 };
const settings = (server) => settingsOf(server, 'space_jump', defaults);
const current = (server) => edition(server, 'space_jump', defaults);

// An earned prize waits for its claim; any other run ends with its event.
function runOf({ server, player }) {
    const state = player.state('space_jump');
    if (state.run && state.run.streak < goal && state.run.event !== current(server).index) delete state.run;
    return state.run;
}

const cooldownOf = ({ player, now }) => Math.max(0, (player.state('space_jump').cooldownEnd ?? 0) - now);

function status(context) {
    const run = runOf(context), cooldownLeft = cooldownOf(context);
    return {
        status: run ? 1 : cooldownLeft > 0 ? 2 : 0,
        timeLeft: Math.max(0, (run?.end ?? current(context.server).end) - context.now),
        cooldownLeft,
        coinValue: run?.coins ?? settings(context.server).coins,
    };
}

function letOthersJump(run, fall) {
    const strength = ({ code }) => (isPerson(code) ? habitsOf(code).strength : 0.5) + chance(code, run.since, run.streak);
    const jumping = run.others.filter(({ streak }) => streak === run.streak).sort((a, b) => strength(a) - strength(b));
    const falling = Math.max(1, Math.round(jumping.length * fall));
    for (const one of jumping.slice(falling)) ++one.streak;
}

export const requests = {
    cs_get_space_jump_status(context) {
        context.send('sc_get_space_jump_status', status(context));
    },
    cs_join_space_jump(context) {
        const { server, player, now } = context;
        if (runOf(context)) return refuse('You have joined already');
        if (cooldownOf(context) > 0) return refuse('Please wait before joining another');
        const { players, coins } = settings(server), { index, end } = current(server);
        player.state('space_jump').run = {
            event: index, end, coins, since: Math.floor(now / 1000), streak: 0, isPlaying: false,
            others: companyOf(server, player.code, { count: players - 1 }).map((code) => ({ code, streak: 0 })),
        };
    },
    cs_get_space_jump_data(context) {
        const run = runOf(context);
        if (!run) return;
        const { server, player, send } = context;
        const figure = ({ code, streak }) => ({ ...card(server, code, 'jump'), streak });
        send('sc_get_space_jump_data', { data: pack({
            myData: figure({ code: player.code, streak: run.streak }),
            botData: run.others.map(figure),
            rewardData: { rewards: [{ rewardType: 'Coin', quantity: run.coins, form: 0, expiration: -1 }], chest: '', claim: 0 },
        }) });
    },
    cs_start_space_jump_level(context) {
        const run = runOf(context);
        if (!run) return refuse('There is no run');
        if (run.streak >= goal) return refuse('The prize is won already');
        run.isPlaying = true;
    },
    // A game that missed the answer tells the same outcome again: only the first one closes the level.
    cs_win_space_jump_level(context, { win }) {
        const run = runOf(context);
        if (!run?.isPlaying) return;
        run.isPlaying = false;
        if (!win) return void delete context.player.state('space_jump').run;
        letOthersJump(run, settings(context.server).fall);
        ++run.streak;
    },
    cs_claim_space_jump_reward(context) {
        const run = runOf(context);
        if (!run || run.streak < goal) return refuse('There is nothing to claim');
        const state = context.player.state('space_jump');
        delete state.run;
        state.cooldownEnd = context.now + settings(context.server).cooldownMinutes * 60_000;
    },
};

export const eventStatus = (context) => ({ jumpStatus: status(context) });

export const eventTurn = (context) => {
    const run = runOf(context);
    return { spj: { ie: 1, j: Number(run !== undefined || cooldownOf(context) > 0), hr: Number(run?.streak >= goal) } };
};
