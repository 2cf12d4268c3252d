import { expect, it } from 'vitest';
import type { OptionChainModel } from '../../../shared/option-chain-parts/model/chain-model';
import { createOptionChainActivitySource } from './activity-source';
import {
  createOptionChainActivityTracker,
  type OptionChainActivitySample,
  selectOptionChainActivity,
} from './activity-tracker';
import { parseOptionChainProviderTime } from './provider-time';

it.each([
  ['2025-03-14 10:15:30', '2025-03-14T02:15:30.000Z'],
  [' 2025-03-14T10:15:30.1239+0800 ', '2025-03-14T02:15:30.123Z'],
  ['2025-03-14 10:15:30Z', '2025-03-14T10:15:30.000Z'],
  ['2025-02-30 10:00:00', null],
  ['2025-03-14 24:00:00', null],
  ['2025/03/14 10:00:00', null],
  [1_741_918_530_000, null],
])('reads the provider’s time %s', (text, expected) => {
  const time = parseOptionChainProviderTime(text);
  expect(time === null ? null : new Date(time).toISOString()).toBe(expected);
});

const START = Date.parse('2025-03-14T10:00:00+08:00');
type Told = [seconds: number, figures: Partial<OptionChainActivitySample>];

/** What is known after some samples, right after the last one. */
function track(told: readonly Told[], { tickSize = 0.2, later = 0 } = {}) {
  const tracker = createOptionChainActivityTracker({ tickSize });
  const accepted = told.map(([seconds, figures]) => {
    const time = START + seconds * 1000;
    return tracker.ingest({ key: 'C:3000', providerTimeMs: time, receivedAtMs: time, ...figures });
  });
  const end = START + told.at(-1)![0] * 1000;
  const { rows } = selectOptionChainActivity(tracker.getSnapshot(end), end + later * 1000);
  return { accepted, row: rows.get('C:3000')! };
}

it('measures price steps per second between the provider’s own moments', () => {
  const told: Told[] = [
    [0, { bid: 10 }],
    [10, { bid: 10.4 }],
    [20, { bid: 10.6 }],
    [30, { bid: 11 }],
  ];
  const { s5, s30 } = track(told).row.bid;
  expect([s5.value, s30.value]).toEqual([expect.closeTo(0.2), expect.closeTo(1 / 6)]);
  expect([s5.reason, s30.reason]).toEqual(['实际采样跨度 10.0 秒，目标 5 秒', undefined]);
  expect(track(told, { tickSize: Number.NaN }).row.bid.s5.status).toBe('missing');
  expect(track(told, { later: 15 }).row.bid.s5.status).toBe('ready');
  const { status, value } = track(told, { later: 15.001 }).row.bid.s5;
  expect([status, value]).toEqual(['stale', undefined]);
});

it.each<[string, Told[], string, string | undefined]>([
  [
    'a volume that fell',
    [
      [0, { volume: 125 }],
      [5, { volume: 120 }],
    ],
    'reset',
    '累计成交量回退，重新建立基线',
  ],
  [
    'a silence of more than 15 seconds',
    [
      [0, { volume: 1 }],
      [15.001, { volume: 2 }],
    ],
    'gap',
    '提供方或接收间隔断档，重新积累',
  ],
  [
    'another day',
    [
      [50_399, { volume: 1 }],
      [50_401, { volume: 2 }],
    ],
    'reset',
    '交易日或提供方日期变化，重新积累',
  ],
  [
    'a figure that is none',
    [
      [0, { volume: 1 }],
      [5, { volume: null }],
    ],
    'missing',
    '源字段缺失或无效，未沿用旧值',
  ],
  [
    'a silence of 15 seconds, which is none',
    [
      [0, { volume: 1 }],
      [15, { volume: 2 }],
    ],
    'ready',
    '实际采样跨度 15.0 秒，目标 5 秒',
  ],
])('begins anew after %s', (_name, told, status, reason) => {
  expect(track(told).row.volume.s5).toMatchObject({ status, reason });
});

it('takes nothing twice, nothing late and nothing from the future', () => {
  const ahead = { bid: 12, receivedAtMs: START };
  const { accepted } = track([
    [1, { bid: 10 }],
    [1, { bid: 10 }],
    [1, { bid: 10.2 }],
    [0, { bid: 11 }],
    [5.001, ahead],
    [2, {}],
  ]);
  expect(accepted).toEqual([true, false, true, false, false, false]);
});

const quote = (contract_code: string) => [contract_code, { contract_code, bid: 1, ask: 2, last: 1.5 }];
const MODEL = {
  staticRows: [{ strike: 3000, callCode: 'c', putCode: 'p' }],
  quotesByCode: new Map([quote('c'), quote('p')] as never),
} as unknown as OptionChainModel;

it('says what the speeds rest on, and never takes its own clock for the provider’s', () => {
  const source = createOptionChainActivitySource({ tickSize: 0.5 });
  const tell = (last_update: string, optiongreeks: object) => {
    source.ingest({ last_update, optiongreeks }, MODEL, START);
    const { input, rows } = source.getSnapshot();
    return [input.state, [...rows.keys()].join()];
  };
  expect(source.getSnapshot().input.state).toBe('waiting-source');
  source.setReference(MODEL, true);
  expect(source.getSnapshot().input).toMatchObject({ state: 'snapshot-only', staticContracts: 2 });
  const twice = { 'C:3000': { mbid: 1 }, 'C:3000.0': { mbid: 2 }, 'P:3000': { mbid: 3 } };
  expect(tell('2025-03-14 10:00:00', twice)).toEqual(['receiving', 'P:3000']);
  expect(tell('2025-03-14 10:00:00', { 'C:3000': { delta: 1 } })).toEqual(['no-fields', 'P:3000']);
  const other = { 'C:3000': { mbid: 1, contract_code: 'x' } };
  expect(tell('2025-03-14 10:00:00', other)).toEqual(['no-fields', 'P:3000']);
  expect(tell('2025-03-14 10:00:06', twice)).toEqual(['invalid-time', '']);
  source.setPaused(true);
  expect(tell('2025-03-14 10:00:00', twice)).toEqual(['paused', '']);
});
