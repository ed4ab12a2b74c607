// Accounts and the save record. A record with the higher save counter wins.
import { isRecord } from '../entrance.js';
import { refuse } from '../refusal.js';
import { isSigned } from './sign_in.js';
import { people } from '../people.js';
import { mostMegabytes, unpack } from '../compressed.js';

// A guest who went on as another player took along what he had bought. So his record comes back only if he has played on since.
const wasLeft = ({ kept }) => kept.sequence <= kept.leftAt;
const newestRecordOf = (server, deviceId) =>
    server.allPlayers().findLast((player) => player.kept.deviceId === deviceId && player.kept.record && !wasLeft(player));

// As the game tells claims apart: an event's end, in ticks, is written anew each time.
const day = 24 * 3600_000, firstEnd = 6.3e17, tenMinutes = 6e9;
const isSameEdition = (one, other) => one === other || (Math.min(one, other) > firstEnd && Math.abs(one - other) < tenMinutes);
const isSameClaim = (one, other) => one.of === other.of && one.step === other.step && isSameEdition(one.edition, other.edition)
    && (one.edition || one.date === other.date);

// Whether the kept record knows of purchases or granted claims that the new one lacks. The game forgets old claims.
function hasMore({ gameData: kept = {} }, { gameData: now = {} }) {
    const { productPurchased: purchases = [], settledClaims: claims = [] } = now;
    const forgotten = Math.max(...claims.map(({ date }) => date)) - 28 * day;
    return (kept.productPurchased ?? []).some(({ transessionId: id }) => id && !purchases.some((one) => one.transessionId === id))
        || (kept.settledClaims ?? []).some((claim) => !(claim.date && claim.date <= forgotten) && !claims.some((one) => isSameClaim(one, claim)));
}

const mostSendingsBack = 3;

export const requests = {
    cs_login({ link, server, send }, { code, token, device_id, sequence, save }) {
        if (!code || code <= people.length || typeof token !== 'string' || !token) {  // the first numbers are the world's people
            // The device lost its record, or never had one.
            const known = device_id && newestRecordOf(server, device_id);
            link.player = known || server.createPlayer(device_id);
            if (known) return send('sc_update_all_data_compress', { data: known.kept.record });
            return send('sc_new_account', { code: link.player.code, token: link.player.token, countryCode: 'US' });
        }
        let player = server.player(code);
        if (!player) {
            // An account made before this server's data was deleted: what was earned comes back from the game.
            server.store.players[code] = { code, token, deviceId: device_id };
            player = server.player(code);
        }
        if (player.token !== token) {
            // The number went to somebody else after the data was deleted: under a new one the player keeps it all.
            link.player = server.createPlayer(device_id);
            return send('sc_new_account', { code: link.player.code, token: link.player.token, countryCode: 'US' });
        }
        link.player = player;
        const saved = player.kept.record ? player.kept.sequence : -1;
        // Two devices may have saved equally often: the record that came first stands.
        const isOther = saved === sequence && save && player.kept.save && save !== player.kept.save;
        if (saved > sequence || isOther) return send('sc_update_all_data_compress', { data: player.kept.record });
        send('sc_login', { login_status: 0, update_status: saved < sequence ? 1 : 0, error_message: '' });
    },

    cs_update_data_compress({ player, send }, { data }) {
        const record = unpack(data), isReadable = isRecord(record);
        if (!isReadable) console.error(`A record of player ${player.code} is refused: it is damaged or over ${mostMegabytes} MB`);
        if (!isReadable || record.userData?.code !== player.code) return refuse('Not a record of this player');
        if (record.sequence < player.kept.sequence) return refuse('Older than the saved record');
        // The device that brought the kept record may never come back: this one takes along what it lacks. The message may get
        // lost, so it goes again; but not for ever, or a game that can't take it in would never be saved.
        const { record: kept } = player, { timesSentBack = 0 } = player.kept;
        if (kept && record.save && timesSentBack < mostSendingsBack && hasMore(kept, record)) {
            player.kept.timesSentBack = timesSentBack + 1;
            return send('sc_update_all_data_compress', { data: player.kept.record });
        }
        delete player.kept.timesSentBack;
        player.kept.record = data;
        player.kept.sequence = record.sequence ?? 0;
        player.kept.save = record.save;
    },

    // A profile that is bound to another account brings that account's record.
    cs_bind_data({ player, server, send }, { bind_type, bind_id, bind_data, bind_token }) {
        if (!isSigned(server, bind_type, bind_id, bind_token)) return refuse('This profile is not signed in');
        const key = `${bind_type}:${bind_id}`;
        const bindings = server.store.shared('bindings');
        const owner = server.player(bindings[key]);
        if (owner && owner.code !== player.code && owner.record) {
            player.kept.leftAt = player.kept.sequence;
            return send('sc_bind_data_update', { clientData: owner.record });
        }
        bindings[key] = player.code;
        send('sc_bind_data_rsp', { bind_type, bind_id, bind_data, bind_status: 'FIRST_TIME' });
    },

    cs_update_avatar({ player }, { avatar_url }) {
        player.state('profile').avatarUrl = avatar_url;
    },
};
