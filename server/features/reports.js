// What the game tells about its runs and asks nothing for. /control shows what came.
const noted = () => {};

export const requests = {
    cs_send_session_log: noted,
    cs_resource_log_monitor: noted,
    cs_ab_testing_value_rsp: noted,
    cs_remote_config_rsp: noted,
};
