// A person or a real player as each message spells him:
//
//     { ...card(server, code, 'race'), rank, point }
import { profileOf } from './profiles.js';

const plain = { form: 0, expiration: -1 };

const spellings = {
    race: (one) => ({
        code: one.code, name: one.displayName, avatarId: one.avatar_id, avatar_url: one.avatar_url, frameId: one.avatar_frame,
        frameExpiration: one.avatar_frame_expiration, nameStyleData: one.nameStyleData,
    }),
    tournament: (one) => ({
        code: one.code, name: one.displayName, avatarId: one.avatar_id, avatar_url: one.avatar_url, frameId: one.avatar_frame,
        frameExpire: one.avatar_frame_expiration, nameStyle: one.nameStyleData,
    }),
    // The duel and the rankings
    info: (one) => ({
        code: one.code, name: one.displayName, avatarId: one.avatar_id, avatarUrl: one.avatar_url, frameId: one.avatar_frame,
        frameExpiration: one.avatar_frame_expiration, nameStyle: one.nameStyleData,
    }),
    jump: (one) => ({ code: one.code, avatar_id: one.avatar_id, avatar_url: one.avatar_url, frame_id: one.avatar_frame }),
    friend: (one) => ({
        code: one.code, displayName: one.displayName, avatar_id: one.avatar_id, avatar_url: one.avatar_url, frame_id: one.avatar_frame,
        frame_expiration: one.avatar_frame_expiration, nameStyleData: one.nameStyleData,
    }),
    // The tower and the lists of players
    row: (one) => ({
        code: one.code, displayName: one.displayName, avatar_id: one.avatar_id, avatar_url: one.avatar_url, level: one.level,
        country_code: one.country_code, avatar_frame: one.avatar_frame, online: one.online,
        avatar_frame_expiration: one.avatar_frame_expiration, nameStyleData: one.nameStyleData,
    }),
};

export const card = (server, code, spelling) => {
    const { avatar_url, avatar_frame, avatar_frame_expiration, nameStyleData, country_code, ...profile } = profileOf(server, code) ?? { code, displayName: '', avatar_id: 0 };
    return spellings[spelling]({
        ...profile, avatar_url: avatar_url ?? '', avatar_frame: avatar_frame ?? 0, avatar_frame_expiration: avatar_frame_expiration ?? -1,
        nameStyleData: nameStyleData ?? plain, country_code: country_code ?? '',
    });
};
