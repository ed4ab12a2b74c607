export const requests = {
    cs_system_time: ({ now }) => ({ message: String(now) }),
};
