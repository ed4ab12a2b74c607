// How strong a player is beside the levels: a win raises the rating a little, a loss lowers it.
const state = (player) => player.state('skill', { difference: 0 });
const clamp = (value) => Math.max(-500, Math.min(500, value));

export const requests = {
    cs_level_result({ player }, { resultData }) {
        const skill = state(player);
        skill.difference = clamp(skill.difference + (resultData?.result === 1 ? 10 : -15));
    },
    cs_get_elo_dif({ player, send }, { level }) {
        send('sc_get_elo_dif', { level, eloDif: state(player).difference, apply: 0, overrideInfo: null });
    },
};
