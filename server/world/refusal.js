// An answer to a player who may not do what he wants: it says why.
export class Refusal extends Error {}
export const demand = (holds, message) => {
    if (!holds) throw new Refusal(message);
};
