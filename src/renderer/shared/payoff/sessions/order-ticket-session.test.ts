import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { OutputType } from '@/strategy-core/strategy/output-type';
import { createMarketData, freezeClock, JULY, JUNE } from '@/strategy-core/test-market';
import { type LegsInput, OrderTicketStrategySession } from './OrderTicketStrategySession';
import { createSessionStore, type SessionStore } from './session-store';

const PROFILE = {
  productOpt: 'CU',
  productUnd: 'CU',
  productAlias: '沪铜',
  availableExpirations: [
    { exp: '202506', expDate: '20250625' },
    { exp: '202507', expDate: '20250725' },
  ],
};

const call = (strike: number, change: object = {}) => ({
  id: `C${strike}`,
  symbol: '',
  strike,
  optionType: 'C' as const,
  expiration: '202506',
  orderSide: 'buy' as const,
  quantity: 1,
  ...change,
});

let thaw: () => void;
let store: SessionStore;
let session: OrderTicketStrategySession;
let input: LegsInput;

beforeEach(() => {
  thaw = freezeClock();
  store = createSessionStore();
  session = new OrderTicketStrategySession(store);
  session.shared.connect();
  session.shared.setSurroundings({ activeProfile: PROFILE, includeFullSeries: true });
  input = {
    optionLegs: [call(100, { price: 3 })],
    activeProfile: PROFILE,
    activeExpiration: '202506',
    marketDataDto: createMarketData(),
  };
});
afterEach(() => {
  thaw();
  vi.restoreAllMocks();
});

const state = () => store.getState();
const sync = (change: LegsInput = {}) => {
  input = { ...input, ...change };
  session.sync(input);
};
const market = (last: number) => createMarketData([{ ...JUNE, last }, JULY]);

it('has its results as soon as it has its legs, and again after each change of the view', () => {
  sync();
  const { view, computed } = state();
  expect(computed).toMatchObject({ underlyingPrice: 100, metrics: { maxLoss: '￥30', breakeven: '103.00' } });
  expect(view.range).toEqual(computed.impliedRange);
  const days = computed.fullTimeSeries!.map(({ time }) => `${time.month}-${time.day}`);
  expect([days[0], days.at(-1), new Set(days).size]).toEqual(['5-26', '6-25', days.length]);
  expect(computed.fullTimeSeries!.at(-1)!.timelineData[100]).toEqual({ value: -30, percent: -100 });

  state().setView({ range: { ...view.range!, currentValue: 0.3 } });
  expect(state().computed.tableData!.rows[0]!.price).toBe(130);
  state().setView({ outputType: OutputType.Delta });
  expect(state().computed.tableData!.maxValue).toBeLessThan(20);

  session.shared.actions.setIvMultiplier(2);
  expect(session.shared.helpers.getCurrentStrategy()?.getIvMultiplier()).toBe(2);
  expect(state().runtime.revision).toBe(2);
  state().setView({ range: undefined });
  expect(state().view.range).toEqual(computed.impliedRange);
});

it('writes the amounts of a foreign product in dollars, also after a new price', () => {
  const activeProfile = { ...PROFILE, isOverseas: true };
  session.shared.setSurroundings({ activeProfile });
  sync({ activeProfile });
  expect(state().computed.metrics).toMatchObject({ netCreditDebit: '净支出 $30', maxLoss: '$30' });
  sync({ spotDto: market(101), spotEpoch: 1 });
  expect(state().computed.metrics).toMatchObject({ netCreditDebit: '净支出 $30', maxLoss: '$30' });
});

it('follows the market only as its epochs say', () => {
  sync();
  sync({ marketDataDto: market(101) });
  expect(state().computed.underlyingPrice).toBe(100);
  sync({ marketDataEpoch: 1 });
  expect(state().computed.underlyingPrice).toBe(101);

  const { tableData, metrics } = state().computed;
  sync({ spotDto: market(104), spotEpoch: 1 });
  expect(state().computed.tableData).toBe(tableData);
  expect(state().computed.metrics!.delta).not.toBe(metrics!.delta);
  const before = state();
  sync();
  expect(state()).toBe(before);
});

it('keeps the chosen date while the market goes on', () => {
  sync();
  const { timestamp } = state().computed.timelinePoints![7]!;
  state().setView({ timelineIndex: 7 });
  thaw();
  thaw = freezeClock('2025-06-02T10:00:00+08:00');
  sync({ marketDataEpoch: 1 });
  const { view, computed } = state();
  expect(view.timelineIndex).toBeLessThan(7);
  expect(computed.timelinePoints![view.timelineIndex]!.timestamp).toBe(timestamp);
});

it('is empty without legs and after a failure, and then stays as it is', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  for (const [change, error] of [
    [{ optionLegs: [] }, undefined],
    [{ marketDataDto: null }, undefined],
    [{ activeExpiration: '202512' }, '无法生成策略符号'],
  ] as const) {
    session.sync(input);
    expect(state().computed.metrics).toBeDefined();
    session.sync({ ...input, ...change });
    expect([state().computed, state().runtime.error]).toEqual([{}, error]);
    const before = state();
    session.sync({ ...input, ...change });
    expect(state()).toBe(before);
  }
});
