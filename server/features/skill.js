// How much harder the levels are than what the player can do: a loss raises the difference, a win lowers it. From the first
// band of the game's own table on the relief applies.
const state = (player) => player.state('skill', { difference: 0 });
const clamp = (value) => Math.max(-60, Math.min(200, value));
const firstBand = 30;

export const requests = {
    cs_level_result({ player }, { resultData }) {
        const skill = state(player);
        skill.difference = clamp(skill.difference + (resultData?.result === 1 ? -10 : 15));
    },
    cs_get_elo_dif({ player, send }, { level }) {
        const { difference } = state(player);
        send('sc_get_elo_dif', { level, eloDif: difference, apply: Number(difference >= firstBand), overrideInfo: null });
    },
};
