import { describe, expect, it } from 'vitest';
import type { TimeValueContract } from '@/http/time-value/time-value-contract';
import { black76, implied, normal } from './black76';
import { buildReferences, referenceCurve } from './references';
import { cashLabel, formatMoney, formatTime, time } from './texts';

const SERVED = '2026-03-18T10:35:00+08:00';
const meta = { served_at: SERVED, generated_at: SERVED };

const contract = (own: Partial<TimeValueContract>): TimeValueContract => ({
  contract_id: `${own.cp ?? 'C'}${own.strike ?? 3100}`,
  instrument: null,
  series: 'M2605',
  exchange: 'DCE',
  cp: 'C',
  strike: 3100,
  bid: null,
  ask: null,
  last_price: null,
  last_observed_at: null,
  observed_at: SERVED,
  forward: 3100,
  forward_observed_at: SERVED,
  multiplier: 10,
  expiry_at: '2026-04-17T15:00:00+08:00',
  rate: 0.02,
  metrics: { iv: null },
  freshness: 'realtime',
  market_state: 'open',
  issues: [],
  eligible: true,
  quality_status: 'ok',
  moneyness: 'atm',
  ...own,
});

/** A contract that is quoted at just this volatility. */
function quoted(strike: number, iv: number, own: Partial<TimeValueContract> = {}): TimeValueContract {
  const seconds = (time('2026-04-17T15:00:00+08:00') - time(SERVED)) / 1000;
  const price = black76({ forward: 3100, strike, rate: 0.02, cp: 'C' }, seconds, iv);
  return contract({ strike, bid: price, ask: price, ...own });
}

it('knows the normal distribution to the last digits, in both of its ways', () => {
  expect(normal(0)).toBe(0.5);
  expect(normal(1.96)).toBeCloseTo(0.9750021048517795, 14);
  expect(normal(-6) / 9.865876450376981e-10).toBeCloseTo(1, 10);
  expect(normal(5) + normal(-5)).toBe(1);
});

it('finds the volatility of a price, and none where no volatility makes it', () => {
  const option = { forward: 3100, strike: 3000, rate: 0.02, cp: 'C' } as const;
  const seconds = 30 * 86_400;
  expect(implied(black76(option, seconds, 0.234), option, seconds)).toBeCloseTo(0.234, 9);
  expect(implied(black76(option, seconds, 0), option, seconds)).toBeUndefined();
  expect(implied(3100, option, seconds)).toBeUndefined();
});

describe('the valuations of a month', () => {
  const value = (row: TimeValueContract, ...others: TimeValueContract[]) =>
    buildReferences([row, ...others], meta)[0]!;

  it('takes the middle of a live quote as it is', () => {
    expect(value(quoted(3100, 0.2))).toMatchObject({ basis: 'mid', approximate: false, notes: [] });
  });

  it.each([
    ['the last trade', { last_price: 80, last_observed_at: SERVED, ask: 90 }, 'last', '最新成交参考'],
    ['the ask alone', { bid: 0, ask: 80 }, 'ask', '卖一参考'],
    ['the bid of a crossed quote', { bid: 80, ask: 70 }, 'bid', '买一参考'],
    ['its own volatility', { metrics: { iv: 0.3 } }, 'published_iv', '已有波动率估值'],
    ['what the user assumes', {}, 'assumed_iv', '假设年化波动率 20%'],
  ] as const)('goes on to %s', (_, own, basis, label) => {
    expect(value(contract(own))).toMatchObject({ basis, label, approximate: true });
  });

  it('borrows between the neighbouring strikes, as variances blend', () => {
    const borrowed = value(contract({}), quoted(3000, 0.2), quoted(3200, 0.3));
    expect(borrowed).toMatchObject({ basis: 'chain_iv', donors: ['C3000', 'C3200'] });
    expect(borrowed.iv).toBeCloseTo(Math.sqrt(0.065), 8);
  });

  it('names what is missing, and shows no amounts then', () => {
    const others = [quoted(3000, 0.2, { multiplier: 5 }), quoted(3200, 0.2)];
    expect(value(contract({ multiplier: null }), ...others)).toMatchObject({
      label: '基础参数待补',
      amounts: undefined,
      notes: ['缺少可核对的合约乘数，无法换算元/手'],
    });
    expect(value(contract({ forward: null }), quoted(3000, 0.2)).notes[0]).toBe(
      '标的参考价来自同月合约 C3000',
    );
  });

  it('ends at the expiry', () => {
    const last = value(quoted(3100, 0.2, { expiry_at: '2026-03-18T11:05:00+08:00', bid: 5, ask: 5 }));
    expect(last.amounts).toMatchObject({ hours1h: 0.5, hours24h: 0.5 });
    expect(last.amounts!.decay1h).toBeCloseTo(last.amounts!.timeValue, 6);
    expect(referenceCurve(last).at(-1)).toEqual({ elapsed_hours: 0.5, time_value_cny_per_lot: 0 });
  });

  it('refuses an impossible assumption', () => {
    expect(() => buildReferences([], meta, 8.1)).toThrow('假设波动率须大于0且不超过800%');
  });
});

it('turns a seller’s amount round for a buyer', () => {
  expect([cashLabel(12.345, 2, 'sell'), cashLabel(12.345, 2, 'buy'), cashLabel(0.004, 1, 'sell')]).toEqual([
    '+24.69',
    '−24.69',
    '+<0.01',
  ]);
  expect([cashLabel(0, 1, 'buy'), cashLabel(undefined, 1, 'sell')]).toEqual(['0', '参数待补']);
  expect([formatMoney(12_345), formatMoney(-2.5e8), formatMoney(null)]).toEqual(['1.23万', '-2.50亿', '—']);
  expect([formatTime('2026-03-18T02:35:00Z'), formatTime('2026-03-18T10:35:00')]).toEqual([
    '03/18 10:35',
    '暂无有效报价',
  ]);
});
