/** SHA-256 and HMAC-SHA-256 on bytes, synchronous and the same wherever the code runs. */

const BLOCK_BYTES = 64;

/** The first 32 bits behind the point of the given root of each of the first `count` primes. */
function rootFractions(count: number, root: (prime: number) => number): Uint32Array {
  const fractions = new Uint32Array(count);
  const primes: number[] = [];
  for (let candidate = 2; primes.length < count; candidate++) {
    if (primes.some((prime) => candidate % prime === 0)) continue;
    fractions[primes.length] = (root(candidate) % 1) * 2 ** 32;
    primes.push(candidate);
  }
  return fractions;
}

const ROUND_CONSTANTS = rootFractions(64, Math.cbrt);
const INITIAL_STATE = rootFractions(8, Math.sqrt);

function pad(message: Uint8Array): DataView {
  const length = Math.ceil((message.length + 9) / BLOCK_BYTES) * BLOCK_BYTES;
  const padded = new Uint8Array(length);
  padded.set(message);
  padded[message.length] = 0x80;
  const view = new DataView(padded.buffer);
  view.setBigUint64(length - 8, BigInt(message.length) * 8n);
  return view;
}

export function sha256(message: Uint8Array): Uint8Array {
  const input = pad(message);
  const state = INITIAL_STATE.slice();
  const schedule = new Uint32Array(64);
  const rotate = (word: number, by: number) => (word >>> by) | (word << (32 - by));

  for (let offset = 0; offset < input.byteLength; offset += BLOCK_BYTES) {
    for (let i = 0; i < 16; i++) schedule[i] = input.getUint32(offset + i * 4);
    for (let i = 16; i < 64; i++) {
      const w15 = schedule[i - 15]!;
      const w2 = schedule[i - 2]!;
      const small0 = rotate(w15, 7) ^ rotate(w15, 18) ^ (w15 >>> 3);
      const small1 = rotate(w2, 17) ^ rotate(w2, 19) ^ (w2 >>> 10);
      schedule[i] = schedule[i - 16]! + small0 + schedule[i - 7]! + small1;
    }

    let [a, b, c, d, e, f, g, h] = state as unknown as [
      number,
      number,
      number,
      number,
      number,
      number,
      number,
      number,
    ];
    for (let i = 0; i < 64; i++) {
      const big1 = rotate(e, 6) ^ rotate(e, 11) ^ rotate(e, 25);
      const choice = (e & f) ^ (~e & g);
      const first = (h + big1 + choice + ROUND_CONSTANTS[i]! + schedule[i]!) | 0;
      const big0 = rotate(a, 2) ^ rotate(a, 13) ^ rotate(a, 22);
      const majority = (a & b) ^ (a & c) ^ (b & c);
      [h, g, f, e, d, c, b, a] = [g, f, e, (d + first) | 0, c, b, a, (first + big0 + majority) | 0];
    }
    for (const [i, word] of [a, b, c, d, e, f, g, h].entries()) state[i] = state[i]! + word;
  }

  const digest = new DataView(new ArrayBuffer(32));
  for (const [i, word] of state.entries()) digest.setUint32(i * 4, word);
  return new Uint8Array(digest.buffer);
}

export function hmacSha256(key: Uint8Array, message: Uint8Array): Uint8Array {
  const block = new Uint8Array(BLOCK_BYTES);
  block.set(key.length > BLOCK_BYTES ? sha256(key) : key);
  const masked = (mask: number, rest: Uint8Array) => {
    const joined = new Uint8Array(BLOCK_BYTES + rest.length);
    for (const [i, byte] of block.entries()) joined[i] = byte ^ mask;
    joined.set(rest, BLOCK_BYTES);
    return joined;
  };
  return sha256(masked(0x5c, sha256(masked(0x36, message))));
}

export const toHex = (bytes: Uint8Array): string =>
  Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
