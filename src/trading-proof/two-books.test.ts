import { afterEach, describe, expect, it, vi } from 'vitest';
import { prove } from './proof';

/**
 * More of them with PROOF_SEEDS=500, from another one on with PROOF_FIRST=1000, and one of them step by step with
 * PROOF_TRACE=1, or "debug" to see every message.
 */
const { PROOF_SEEDS, PROOF_FIRST = '1', PROOF_TRACE } = process.env;

/** These have found something once. */
const LEARNED = [33_048, 40_129, 41_020, 45_047, 88_453, 420_065, 500_123, 500_675];

const range = Array.from({ length: Number(PROOF_SEEDS ?? 20) }, (_, index) => Number(PROOF_FIRST) + index);
const seeds = PROOF_SEEDS ? range : [...range, ...LEARNED];

const trace = (kind: string, ...facts: readonly unknown[]) => {
  if (!PROOF_TRACE || (kind === 'debug' && PROOF_TRACE !== 'debug')) return;
  console.log((Date.now() % 1_000_000) / 1000, kind, JSON.stringify(facts).slice(0, 400));
};

afterEach(() => vi.useRealTimers());

describe('the books of the terminal and the broker', () => {
  it.each(seeds)(
    'agree, and the trader was told the truth (%i)',
    async (seed) => expect(await prove(seed, trace)).toEqual([]),
    60_000,
  );
});
