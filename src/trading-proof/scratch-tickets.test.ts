import { afterEach, expect, it, vi } from 'vitest';

vi.mock('./acts/acts', async () => {
  const { TICKET_ACTS } = await import('./acts/ticket-acts');
  const { ORDER_ACTS } = await import('./acts/order-acts');
  const { CHANGE_ACTS } = await import('./acts/change-acts');
  return { ACTS: [...TICKET_ACTS, ...TICKET_ACTS, ...TICKET_ACTS, ...ORDER_ACTS.slice(0, 6), ...CHANGE_ACTS.slice(0, 2)] };
});
import { prove } from './proof';

const { PROOF_SEEDS = '24', PROOF_FIRST = '1', PROOF_TRACE } = process.env;
const seeds = Array.from({ length: Number(PROOF_SEEDS) }, (_, index) => Number(PROOF_FIRST) + index);
const trace = (kind: string, ...facts: readonly unknown[]) => {
  if (!PROOF_TRACE || (kind === 'debug' && PROOF_TRACE !== 'debug')) return;
  console.log((Date.now() % 1_000_000) / 1000, kind, JSON.stringify(facts).slice(0, 600));
};
afterEach(() => vi.useRealTimers());
it.each(seeds)('%i', async (seed) => expect(await prove(seed, trace)).toEqual([]), 60_000);
