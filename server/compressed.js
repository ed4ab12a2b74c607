// Large records travel as one text: JSON, gzip, Base64.
import { gzipSync, gunzipSync } from 'node:zlib';

export const pack = (value) => gzipSync(JSON.stringify(value)).toString('base64');

// A saved record grows by some 1 KB with each purchase. Packed, it takes a tenth of that.
export const mostMegabytes = 8;

export function unpack(text) {
    try {
        return JSON.parse(gunzipSync(Buffer.from(text, 'base64'), { maxOutputLength: mostMegabytes << 20 }).toString('utf8'));
    } catch {
        return null;
    }
}
