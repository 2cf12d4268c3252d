import { expect, it } from 'vitest';
import { timeValueApi } from '@/http/time-value/time-value-api';
import { serveResearch } from '@/local-market/service/testing/serve-research';
import { parseTime } from '@/shared-core/clock';
import { buildReferences } from './model/references';
import { cashLabel } from './model/texts';

const now = parseTime('2026-03-18 10:35:00') ?? Number.NaN;
const SNAPSHOT = '202603181035';
const market = serveResearch(() => now);
const { signal } = new AbortController();

it.each([
  ['M', 'M', '2605'],
  ['CU', 'CU', '2605'],
  ['SR', 'SR', '2609'],
  ['AU', 'AU', '2606'],
  ['IO', 'IF', '2604'],
])('values the options of %s as their chain quotes them', async (name, product, month) => {
  const everything = { cp: 'all', scope: 'all' } as const;
  const detail = await timeValueApi.detail(`${name}${month}`, everything, SNAPSHOT, signal);
  const chain = await market.chain(product, month);
  const references = buildReferences(detail.contracts, detail.meta);
  expect(references).toHaveLength(chain.size);

  let total = 0;
  let quoted = 0;
  for (const { contract, basis, amounts } of references) {
    const { cp, strike } = contract;
    const { ask, bid, fwd, oi } = chain.quote(strike, cp);
    if (contract.eligible) total += amounts!.timeValue * oi;
    if (basis !== 'mid') continue;
    quoted++;
    const middle = (bid + ask) / 2;
    const exercised = Math.max(0, cp === 'C' ? fwd - strike : strike - fwd);
    expect(Math.abs(amounts!.price - middle)).toBeLessThanOrEqual(chain.tick / 2);
    expect(amounts!.timeValue).toBeCloseTo(Math.max(0, amounts!.price - exercised) * chain.multiplier, 6);
    expect(cashLabel(amounts!.decay24h, 3, 'buy')).toBe(cashLabel(-amounts!.decay24h, 3, 'sell'));
  }
  expect(quoted).toBeGreaterThan(20);
  const shown = detail.summary.metrics.time_value_cny ?? Number.NaN;
  expect(Math.abs(total - shown)).toBeLessThan(0.02 * shown);
});
