/**
 * Every figure of the market is a pure function of the seed and of what it belongs to: nothing is drawn when
 * it is asked for, so two programs and two runs see the same market.
 */

export type Key = string | number;

function mix(hash: number): number {
  let h = hash ^ (hash >>> 16);
  h = Math.imul(h, 0x85ebca6b);
  h ^= h >>> 13;
  h = Math.imul(h, 0xc2b2ae35);
  return (h ^ (h >>> 16)) >>> 0;
}

/** One number for a list of keys. */
export function hashOf(...keys: readonly Key[]): number {
  let hash = 0x9e3779b9;
  for (const key of keys) {
    const text = typeof key === 'number' ? '' : key;
    if (typeof key === 'number') hash = mix(hash ^ Math.imul(key + 1, 0x27d4eb2f));
    for (let i = 0; i < text.length; i++) hash = mix(hash ^ Math.imul(text.charCodeAt(i) + 1, 0x165667b1));
  }
  return hash;
}

/** A number in [0, 1) for a hash and a position. */
export function uniformAt(hash: number, index: number): number {
  return mix(hash ^ Math.imul(index + 1, 0x27d4eb2f)) / 0x1_0000_0000;
}

/** A standard normal for a hash and a position. */
export function normalAt(hash: number, index: number): number {
  const radius = Math.sqrt(-2 * Math.log(1 - uniformAt(hash, 2 * index)));
  return radius * Math.cos(2 * Math.PI * uniformAt(hash, 2 * index + 1));
}

/** A curve through one normal for each period, for what changes slowly. */
export function driftAt(hash: number, time: number, period: number): number {
  const position = time / period;
  const index = Math.floor(position);
  const part = position - index;
  const ease = part * part * (3 - 2 * part);
  return normalAt(hash, index) * (1 - ease) + normalAt(hash, index + 1) * ease;
}

/** A sequence of draws that belong together. */
export class RandomStream {
  #state: number;
  #spare = Number.NaN;

  constructor(...keys: readonly Key[]) {
    // Kept within 32 bits, which the engine holds without allocating.
    this.#state = hashOf(...keys) | 0;
  }

  uniform(): number {
    this.#state = (this.#state + 0x6d2b79f5) | 0;
    let t = Math.imul(this.#state ^ (this.#state >>> 15), 1 | this.#state);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 0x1_0000_0000;
  }

  normal(): number {
    if (!Number.isNaN(this.#spare)) {
      const spare = this.#spare;
      this.#spare = Number.NaN;
      return spare;
    }
    const radius = Math.sqrt(-2 * Math.log(1 - this.uniform()));
    const angle = 2 * Math.PI * this.uniform();
    this.#spare = radius * Math.sin(angle);
    return radius * Math.cos(angle);
  }

  /** Nearly normal, never beyond 3, and cheap: for the thousands of draws within a day. */
  bell(): number {
    return 2 * (this.uniform() + this.uniform() + this.uniform() - 1.5);
  }

  /** Variance 1 like `normal`, with the rare large moves that prices have. */
  shock(): number {
    const isWild = this.uniform() < WILD_SHARE;
    const value = this.normal() * (isWild ? WILD_SIZE : CALM_SIZE);
    return Math.max(-LARGEST_SHOCK, Math.min(LARGEST_SHOCK, value));
  }
}

const WILD_SHARE = 0.08;
const WILD_SIZE = 2.2;
const CALM_SIZE = Math.sqrt((1 - WILD_SHARE * WILD_SIZE ** 2) / (1 - WILD_SHARE));
const LARGEST_SHOCK = 5;
