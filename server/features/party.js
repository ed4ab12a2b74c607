// The party: three phases, each with its own time. "share party" changes how it runs: { eventMinutes, phaseMinutes,
// require }, for players whose event begins after that.
import { pack } from '../compressed.js';
import { isOverAndTold } from '../editions.js';
import { refuse } from '../refusal.js';

const settings = (server) => ({ eventMinutes: 3 * 24 * 60, phaseMinutes: 240, require: [10, 25, 45], ...server.store.shared('party') });
const minutes = (count) => count * 60_000;

const hasEarned = ({ phases, progress }) => progress >= phases.find((phase) => !phase.claimed)?.require;

function event({ server, player, now }) {
    const party = player.state('party');
    if (!party.end || (isOverAndTold(party, now) && !hasEarned(party))) {
        const { eventMinutes, phaseMinutes, require } = settings(server);
        Object.assign(party, {
            end: now + minutes(eventMinutes), phaseMinutes, status: 0, progress: 0, phaseEnd: 0,
            phases: require.map((items) => ({ require: items, claimed: false })),
        });
    }
    return party;
}

const isOn = (party, now) => party.status === 1 && party.phaseEnd > now && party.end > now;
const beginPhase = (party, now) => Object.assign(party, { progress: 0, phaseEnd: now + minutes(party.phaseMinutes) });

export const eventStatus = (context) => {
    const party = event(context);
    party.toldAt ??= context.now;
    return {
        partyData: { data: pack({
            status: party.status,
            timeLeft: party.end - context.now,
            progress: party.progress,
            rewards: party.phases.map((phase) => ({ ...phase, rewardDatas: [], chest: '' })),
            timeOfPhase: Math.max(0, party.phaseEnd - context.now),
            timePerPhase: party.phaseMinutes,
        }) },
    };
};

export const eventTurn = (context) => {
    const party = event(context);
    const runs = party.end > context.now && party.phases.some((phase) => !phase.claimed);
    return { p: { ie: Number(runs), j: Number(runs && party.status === 1), hr: Number(hasEarned(party)) } };
};

export const requests = {
    cs_join_party(context) {
        const party = event(context);
        if (isOn(party, context.now)) return refuse('You are in a party already');
        if (party.end <= context.now || party.phases.every((phase) => phase.claimed)) return refuse('This party is over');
        beginPhase(party, context.now).status = 1;
    },
    cs_claim_party_score(context, { score }) {
        const party = event(context);
        if (!isOn(party, context.now)) return refuse('This party is over');
        if (score < 0) return refuse('There is nothing to count');
        party.progress += score;
    },
    cs_claim_party_reward(context, { index }) {
        const party = event(context);
        const phase = party.phases[index];
        const isNext = phase && party.phases.findIndex((one) => !one.claimed) === index;
        if (!isNext || party.progress < phase.require) return refuse('There is nothing to claim');
        phase.claimed = true;
        delete party.toldAt;
        beginPhase(party, context.now);
        if (party.phaseEnd > party.end) party.status = 0;
    },
    cs_end_party(context, { isWin }) {
        if (!isWin) event(context).status = 0;
    },
};
