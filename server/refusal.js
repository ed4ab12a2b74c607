// An answer to a player who may not do what he wants: it says why. A request returns it, or throws it from deeper down.
export const refuse = (message = '') => ({ success: false, message });

export class Refusal extends Error {}
export const demand = (holds, message) => {
    if (!holds) throw new Refusal(message);
};
