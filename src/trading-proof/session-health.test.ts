import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { buildReversePositionPlan } from '@/ctp-trading/orders/reverse-position-plan';
import type { Fault } from '@/local-market/gateway/faults/fault';
import { type Broker, MORNING, openBroker } from './broker';
import { complete, pass, takeOverTime, waitUntil } from './fake-time';
import { openTerminal, type Terminal } from './terminal';

let broker: Broker;
let terminal: Terminal;

beforeEach(async () => {
  takeOverTime(MORNING);
  broker = await openBroker();
  terminal = openTerminal({ port: broker.port, token: broker.token });
  await terminal.login();
  await pass(3000);
});
afterEach(async () => {
  const closing = terminal.close();
  await broker.close();
  await closing;
  vi.useRealTimers();
});

const state = () => terminal.windows[0].state;
const held = () => Object.entries(state().positions).find(([key]) => /^rb\d+-LONG/.test(key))!;
const titles = () => terminal.windows[0].notices.map(({ title }) => title);

/** `distance` from the market: above it the order is filled, below it rests. */
function buy(volume: number, distance = 20) {
  const [, { instrumentId, exchangeId }] = held();
  const { contracts, quotes, now } = broker.readBook();
  const price = quotes.of(contracts.find(instrumentId, now())!, now()).last + distance;
  const input = { instrumentId, exchangeId, direction: 'LONG', offset: 'OPEN', volume, price } as const;
  return complete(terminal.windows[0].invoke({ type: 'place-order', input }));
}

function reverse() {
  const { positions, orders } = state();
  const { instrumentId, exchangeId, hedgeFlag } = held()[1];
  const scope = { instrumentId, exchangeId, hedgeFlag, sourceDirection: 'LONG' } as const;
  const result = buildReversePositionPlan({ positions, orders, ...scope, maxVolume: 500 });
  if (!result.ok) throw new Error(result.reason);
  const input = { ...scope, priceMode: 'opponent', expectedPlan: result.plan };
  return complete(terminal.windows[0].invoke({ type: 'start-reverse-position', input }));
}

describe('what the broker does not answer for', () => {
  const busy = { code: '-1', message: 'CTP:系统忙' };
  it.each<[string, Fault]>([
    ['a front that is busy', { kind: 'refuse', on: 'query.positions', times: 2, ...busy }],
    ['an answer that cannot be read', { kind: 'unreadable-code', on: 'position.update', times: 2 }],
    ['one that wants fewer queries', { kind: 'flow-control', on: 'query.positions', times: 5 }],
  ])('is marked as old and asked for until he does: %s', async (_what, fault) => {
    const [key, { position }] = held();
    broker.misbehave(fault);
    await buy(5);
    expect(await waitUntil(() => state().health.outdated.includes('positions'))).toBe(true);
    expect(await waitUntil(() => state().positions[key]?.position === position + 5)).toBe(true);
    expect(await waitUntil(() => state().health.outdated.length === 0)).toBe(true);
    expect(titles().filter((title) => title === '查询失败')).toHaveLength(
      fault.kind === 'unreadable-code' ? 0 : 1,
    );
  });
});

it.each(['account', 'orders', 'trades'] as const)('marks old %s, too, until they come', async (records) => {
  broker.misbehave({ kind: 'refuse', on: `query.${records}`, times: 2, code: '-1', message: '系统忙' });
  terminal.windows[0].refresh();
  expect(await waitUntil(() => state().health.outdated.includes(records))).toBe(true);
  expect(await waitUntil(() => state().health.outdated.length === 0)).toBe(true);
});

describe('a gateway that hangs', () => {
  it('gets no new order but every cancel, and tells the fate of the last ones when it wakes up', async () => {
    const [key, { position }] = held();
    await buy(1, -40);
    const isResting = () => state().orders.find(({ status, price }) => status === 'SUBMITTED' && price > 0);
    expect(await waitUntil(isResting)).toBe(true);
    const resting = isResting()!;

    broker.misbehave({ kind: 'hang', ms: 120_000 });
    expect(await buy(2)).toMatchObject({ success: true });
    expect(await waitUntil(() => state().health.gateway === 'unresponsive', 28_000)).toBe(true);
    expect(titles()).toContain('交易网关没有响应');
    await expect(buy(3)).rejects.toThrow('交易网关没有响应，指令未发出');
    const { orderSysId, exchangeId, instrumentId } = resting;
    const input = { orderSysId, exchangeId, instrumentId };
    await complete(terminal.windows[0].invoke({ type: 'cancel-order', input }));

    expect(await waitUntil(() => state().health.gateway === 'responsive', 120_000)).toBe(true);
    await buy(4);
    expect(await waitUntil(() => state().positions[key]?.position === position + 6)).toBe(true);
    const left = state().orders.find((order) => order.orderSysId === orderSysId);
    expect(left?.status).toBe('CANCELED');
    await pass(10_000);
    expect(titles().filter((title) => title.includes('未知'))).toEqual([]);
  });

  it('gets no order whose question was answered when it had said nothing for 25 seconds', async () => {
    broker.misbehave({ kind: 'hang', ms: 120_000 });
    terminal.windows[0].answerRisk = () =>
      new Promise((answer) => {
        setTimeout(() => answer(true), 25_000);
      });
    await expect(buy(1)).rejects.toThrow('交易网关没有响应，指令未发出');
    expect(terminal.requests.filter(({ type }) => type === 'order.new')).toEqual([]);
  });

  it('is no gateway that is busy for twenty seconds', async () => {
    broker.misbehave({ kind: 'hang', ms: 20_000 });
    await pass(26_000);
    expect(titles()).toEqual([]);
  });
});

describe('quotes that have stopped coming', () => {
  it('give a reversal no price until they come again', async () => {
    broker.misbehave({ kind: 'mute-quotes', ms: 90_000 });
    await pass(70_000);
    expect(state().health.quotes).toBe('silent');
    await expect(reverse()).rejects.toThrow('行情已中断');
    await pass(30_000);
    expect(state().health.quotes).toBe('live');
    expect(await reverse()).toEqual(expect.any(String));
  });
});
