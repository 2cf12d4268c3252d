import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { GatewayData } from '@/gateway-protocol/message';
import { DAY_MS } from '@/shared-core/clock';
import { misbehave } from '../control/misbehave';
import { SimulatedMarket } from '../market/simulated-market';
import { SITES } from '../sites';
import { NEW_TRADING_LOGIN } from './demo-login';
import { type Gateway, startGateway } from './gateway';
import { GatewayClient } from './testing/gateway-client';

const THURSDAY_MORNING = Date.parse('2026-12-10T10:05:00+08:00');

/** Few products are enough, and make short lists. */
const market = new SimulatedMarket();
Object.assign(market, {
  products: market.products.filter(({ code }) => ['RB', 'M', 'CU', 'IF', 'TA'].includes(code)),
});
const rebar = market.mainUnderlying(market.product('RB')!, THURSDAY_MORNING);
const price = market.lastPrice(rebar, THURSDAY_MORNING);

let dataRoot: string;
let gateway: Gateway;
let now: number;
const clients: GatewayClient[] = [];

async function start(at: number): Promise<void> {
  now = at;
  gateway = await startGateway({
    dataRoot,
    sites: SITES,
    host: '127.0.0.1',
    port: 0,
    market,
    now: () => now,
  });
}

async function login(): Promise<GatewayClient> {
  const client = await GatewayClient.login(gateway);
  clients.push(client);
  return client;
}

beforeEach(async () => {
  dataRoot = mkdtempSync(join(tmpdir(), 'gateway-'));
  await start(THURSDAY_MORNING);
});
afterEach(async () => {
  for (const client of clients.splice(0)) client.close();
  await gateway.close();
  rmSync(dataRoot, { recursive: true, force: true });
});

let orders = 0;
/** At a price that finds takers. The account holds 20 lots of this contract from yesterday and 5 from today. */
function order(changes: GatewayData = {}): GatewayData {
  orders += 1;
  const id = `order-${orders}`;
  const limit = { price_type: 'LIMIT', time_in_force: 'GFD', price: price - 5 };
  return {
    client_order_id: id,
    instrument_id: rebar.code,
    direction: 'SELL',
    volume: 2,
    ...limit,
    ...changes,
  };
}

const updatesOf = ({ messages }: GatewayClient, clientOrderId: unknown) =>
  messages
    .filter(({ type, data }) => type === 'order.update' && data.client_order_id === clientOrderId)
    .map(({ data }) => data.order_status);

const lotsOf = async (client: GatewayClient) =>
  (await client.query('query.positions', 'position.update'))
    .filter((row) => row.instrument_id === rebar.code)
    .map((row) => [row.pos_direction, row.today_position, row.yd_position]);

describe('a terminal', () => {
  it('needs the token, and has the gateway to itself', async () => {
    await expect(GatewayClient.connect({ port: gateway.port, token: 'guess' })).rejects.toThrow('401');
    await login();
    await expect(GatewayClient.connect(gateway)).rejects.toThrow('503');
  });

  it('logs in and buys', async () => {
    const client = await login();
    const buy = order({ direction: 'BUY', offset: 'OPEN', price: price + 5 });
    expect(await client.request('order.new', buy)).toMatchObject({ success: true, accepted: true });
    const trade = await client.hears('trade.update', (row) => row.event_source === 'realtime');
    expect(trade).toMatchObject({ instrument_id: rebar.code, direction: 'BUY', offset: 'OPEN', volume: 2 });
    expect(updatesOf(client, buy.client_order_id)).toEqual(['SUBMITTED', 'FILLED']);
    // Sent again, as after a lost acknowledgement, it is not carried out again.
    expect(await client.request('order.new', buy)).toMatchObject({ success: true, replayed: true });
    expect(await lotsOf(client)).toEqual([
      ['LONG', 7, 0],
      ['LONG', 0, 20],
    ]);
  });

  it("closes today's lots apart from yesterday's", async () => {
    const client = await login();
    await client.request('order.new', order({ offset: 'CLOSETODAY', volume: 5 }));
    await client.request('order.new', order({ offset: 'CLOSEYESTERDAY', volume: 3 }));
    // Of the earlier ones it tells what was held in the morning.
    expect(await lotsOf(client)).toEqual([['LONG', 0, 20]]);
    expect(await client.request('order.new', order({ offset: 'CLOSETODAY', volume: 1 }))).toMatchObject({
      success: false,
      error: { message: 'CTP:平今仓位不足' },
    });
  });

  it('tells what a spread has cost, though one of its months was bought before', async () => {
    const client = await GatewayClient.login(gateway, NEW_TRADING_LOGIN);
    clients.push(client);
    const buy = async (instrument_id: string) => {
      const terms = { instrument_id, direction: 'BUY', offset: 'OPEN', price_type: 'MARKET' };
      await client.request('order.new', order(terms));
    };
    await buy('m2705');
    now += 300_000;
    await buy('SP m2705&m2709');
    const trades = await client.query('query.trades', 'trade.update');
    const [alone, near, far] = trades.map((trade) => Number(trade.price));
    expect(alone).not.toBe(near);
    expect(await client.query('query.positions', 'position.combine')).toMatchObject([
      { position: 2, open_price: near! - far! },
    ]);
    // Its trades are those of its months: only its order tells how often the spread has traded.
    const filled = await client.hears(
      'order.update',
      (row) => row.instrument_id === 'SP m2705&m2709' && row.order_status === 'FILLED',
    );
    expect(filled.inforate).toMatchObject({ order_count: 1, trade_count: 1, otr: 0 });
  });

  it('lets the gateway part an order between closing and opening', async () => {
    const client = await login();
    const auto = { open_close_mode: 'AUTO_YESTERDAY_FIRST', parent_client_order_id: 'ticket' };
    await client.request('order.new', order({ ...auto, volume: 28 }));
    expect(await lotsOf(client)).toEqual([['SHORT', 3, 0]]);
  });

  it('has a stop order carried out when the price gets there', async () => {
    const client = await login();
    const stop = { ...order({ offset: 'CLOSEYESTERDAY' }), exchange_id: 'SHFE', price_mode: 'opponent' };
    await client.request('conditional_order.create', {
      ...stop,
      side: 'SELL_STP',
      trigger_price: price + 100,
    });
    const sent = await client.hears('conditional_order.update', ({ status }) => status !== 'WAITING');
    expect(sent).toMatchObject({ status: 'TRIGGERED', volume_traded: 2 });
  });
});

describe('the account', () => {
  const account = async (client: GatewayClient) => {
    const [row] = await client.query('query.account', 'account.update');
    return row!;
  };

  it('stays over a restart; an earlier clock forgets only what it has not seen', async () => {
    const before = await login();
    await before.request('order.new', order({ offset: 'CLOSEYESTERDAY' }));
    const { commission } = await account(before);
    const trades = await before.query('query.trades', 'trade.update');
    await gateway.close();

    await start(THURSDAY_MORNING - 60_000);
    const client = await login();
    expect(await client.query('query.trades', 'trade.update')).toHaveLength(trades.length - 1);
    expect(await account(client)).toMatchObject({ commission });
    expect(await lotsOf(client)).toEqual([
      ['LONG', 5, 0],
      ['LONG', 0, 18],
    ]);
  });

  it('can still be looked at when the clock stands before its contracts were listed', async () => {
    await gateway.close();
    await start(THURSDAY_MORNING - 300 * DAY_MS);
    const client = await login();
    expect(await lotsOf(client)).toHaveLength(2);
    expect(await client.request('order.new', order({ offset: 'CLOSEYESTERDAY' }))).toMatchObject({
      error: { message: 'CTP:找不到合约' },
    });
  });

  it('is settled once for every day, however often the clock comes by', async () => {
    const friday = THURSDAY_MORNING + DAY_MS;
    const balances: unknown[] = [];
    for (const at of [friday, THURSDAY_MORNING, friday]) {
      await gateway.close();
      await start(at);
      const client = await login();
      const { pre_balance } = await account(client);
      balances.push(pre_balance);
      expect(await lotsOf(client)).toEqual([['LONG', 0, 25]]);
    }
    expect(new Set(balances).size).toBe(1);
  });
});

it('serves another client once the first has gone, and keeps them apart', async () => {
  const first = await login();
  await first.request('user.logout');
  first.close();
  await first.closes();
  const second = await GatewayClient.login(gateway, NEW_TRADING_LOGIN);
  clients.push(second);
  expect(await second.query('query.positions', 'position.update')).toMatchObject([{ is_last: true }]);
  await second.request('order.new', order({ direction: 'BUY', offset: 'OPEN', price: price + 5 }));
  await second.request('user.logout');
  second.close();
  await second.closes();
  expect(await lotsOf(await login())).toEqual([
    ['LONG', 5, 0],
    ['LONG', 0, 20],
  ]);
});

it('tells after the close what has become of exercise orders', async () => {
  const client = await login();
  const held = (await client.query('query.positions', 'position.update')).find(
    ({ instrument_id, pos_direction }) => pos_direction === 'LONG' && /^m\d+-C-/.test(String(instrument_id)),
  );
  const terms = { instrument_id: held?.instrument_id, action_type: 'EXEC', posi_direction: 'LONG' };
  const declare = (client_exec_order_id: string) =>
    client.request('exec_order.insert', { ...terms, offset: 'CLOSE', volume: 1, client_exec_order_id });
  await declare('fails');
  await declare('works');
  await misbehave(gateway, { kind: 'exercise-failure' });
  now = Date.parse('2026-12-10T15:31:00+08:00');
  const resultOf = async (id: string) => {
    const isDone = (row: GatewayData) => row.client_exec_order_id === id && row.exec_result !== 'NO_EXEC';
    return (await client.hears('exec_order.update', isDone)).exec_result;
  };
  // The account has declared something of its own in the morning.
  expect([await resultOf(''), await resultOf('fails'), await resultOf('works')]).toEqual([
    'NO_DEPOSIT',
    'OK',
    'OK',
  ]);
});

it('knows in the evening what begins to trade in the morning: it takes stops on it, and no orders yet', async () => {
  await gateway.close();
  await start(Date.parse('2026-12-18T21:05:00+08:00'));
  const client = await login();
  const listed = client.messages
    .filter(({ type }) => type === 'instrument.list')
    .flatMap(({ data }) => data.items as GatewayData[])
    .map(({ instrument_id }) => instrument_id);
  expect([listed.includes('IF2702'), listed.includes('IF2612')]).toEqual([true, false]);

  const contract = { instrument_id: 'IF2702', direction: 'BUY', offset: 'OPEN', volume: 1, price: 4500 };
  const early = order(contract);
  await client.request('md.subscribe', { symbols: ['IF2702'] });
  await client.request('order.new', early);
  const refused = await client.hears('order.update', (row) => row.client_order_id === early.client_order_id);
  expect(refused).toMatchObject({
    order_status: 'CANCELED',
    status_msg: expect.stringContaining('当前状态禁止此项操作'),
  });
  await client.request('conditional_order.create', {
    ...order(contract),
    exchange_id: 'CFFEX',
    side: 'BUY_STP',
    price_mode: 'opponent',
    trigger_price: 1000,
  });
  expect(client.messages.some(({ type }) => type === 'md.tick')).toBe(false);
  now = Date.parse('2026-12-21T09:31:00+08:00');
  const sent = await client.hears('conditional_order.update', ({ status }) => status !== 'WAITING');
  expect(sent).toMatchObject({ instrument_id: 'IF2702', status: 'TRIGGERED', volume_traded: 1 });
});

describe('the gateway can be told', () => {
  const sell = () => order({ offset: 'CLOSEYESTERDAY' });

  it('to refuse a request, and to answer one twice', async () => {
    const client = await login();
    await misbehave(gateway, { kind: 'refuse', on: 'order.new' }, { kind: 'repeat-ack', on: 'order.new' });
    expect(await client.request('order.new', sell())).toMatchObject({ success: false });
    await client.request('order.new', sell());
    await client.request('md.subscribe', { symbols: [] });
    expect(client.messages.filter(({ type }) => type === 'order.new.ack')).toHaveLength(3);
  });

  it('to carry out an order whose acknowledgement never comes, or comes late', async () => {
    const client = await login();
    await misbehave(
      gateway,
      { kind: 'drop-ack', on: 'order.new' },
      { kind: 'delay-ack', on: 'order.new', ms: 30 },
    );
    const [lost, late] = [sell(), sell()];
    client.send('order.new', lost);
    await client.hears('order.update', (row) => row.client_order_id === lost.client_order_id);
    await client.request('order.new', late);
    const types = client.messages.map(({ type }) => type);
    expect(types.filter((type) => type === 'order.new.ack')).toHaveLength(1);
    expect(types.at(-1)).toBe('order.new.ack');
  });

  it('to lose a request, or all that answers it', async () => {
    const client = await login();
    await misbehave(
      gateway,
      { kind: 'lose-request', on: 'order.new' },
      { kind: 'lose-answer', on: 'query.positions' },
    );
    const lost = client.send('order.new', sell());
    const unanswered = client.send('query.positions');
    await client.request('order.new', sell());
    expect(client.messages.filter(({ req_id }) => req_id === lost || req_id === unanswered)).toEqual([]);
  });

  it('to break the link in the middle of an answer', async () => {
    const client = await login();
    await misbehave(gateway, { kind: 'cut-link', on: 'query.positions' });
    client.messages.length = 0;
    client.send('query.positions');
    await client.closes();
    expect(client.messages.some(({ type }) => type === 'position.update')).toBe(false);
    // The session lives on, and tells the terminal everything again.
    const again = await GatewayClient.connect(gateway);
    clients.push(again);
    const complete = await again.hears('connection.status', (row) => row.bootstrap_status === 'COMPLETE');
    expect(complete).toMatchObject({ session_generation: 1, trader_ready: true });
  });

  it('to lose link and session, as a front that starts anew', async () => {
    const client = await login();
    await misbehave(gateway, { kind: 'restart-front' });
    await client.closes();
    const again = await GatewayClient.connect(gateway);
    const status = await again.hears('connection.status');
    expect(status).toMatchObject({ trader_logged_in: false, session_lifecycle: 'LOGIN_REQUIRED' });
    again.close();
    await vi.waitFor(login);
  });

  it('to lose the broker for a while', async () => {
    const client = await login();
    await misbehave(gateway, { kind: 'lose-trader', ms: 20 });
    await client.hears('connection.status', (row) => row.trader_connected === false);
    expect(await client.request('order.new', sell())).toMatchObject({ error: { code: 'TRADER_NOT_READY' } });
    await client.hears('bootstrap.complete', (row) => row.session_generation === 2);
  });

  it('to lose the broker with the order of a stop on its way, while later stops go on waiting', async () => {
    const client = await login();
    // Longer than a pulse of the market: the second stop is reached while the front is away.
    await misbehave(gateway, { kind: 'break-stop', ms: 700 });
    const outcome = async () => {
      const { conditional_order_id } = await client.request('conditional_order.create', {
        ...order({ offset: 'CLOSEYESTERDAY' }),
        exchange_id: 'SHFE',
        side: 'SELL_STP',
        price_mode: 'opponent',
        trigger_price: price + 100,
      });
      const { status } = await client.hears(
        'conditional_order.update',
        (row) => row.conditional_order_id === conditional_order_id && row.status !== 'WAITING',
      );
      return status;
    };
    expect(await outcome()).toBe('RECOVERY_REQUIRED');
    expect(await outcome()).toBe('TRIGGERED');
  });

  it('to fall into flow control, and to send codes that nobody can read', async () => {
    const client = await login();
    await misbehave(
      gateway,
      { kind: 'flow-control', on: 'query.positions' },
      { kind: 'unreadable-code', on: 'position.update' },
    );
    expect(await client.request('query.positions')).toMatchObject({ error: { code: '-3' } });
    const rows = await client.query('query.positions', 'position.update');
    expect(rows.map((row) => row.pos_direction).filter((code) => code === '?')).toHaveLength(1);
  });

  it('to fill an order in part, and to keep it from being cancelled', async () => {
    const client = await login();
    await misbehave(gateway, { kind: 'partial-fill', volume: 1 }, { kind: 'reject-cancel' });
    const part = sell();
    await client.request('order.new', part);
    const order = await client.hears('order.update', (row) => row.order_status === 'PART_FILLED');
    const { order_sys_id, exchange_id } = order;
    await client.request('order.cancel', { order_sys_id, exchange_id });
    expect(await client.hears('error')).toMatchObject({ context: 'ErrRtnOrderAction' });
    await client.request('order.cancel', { order_sys_id, exchange_id });
    await client.hears('order.update', (row) => row.order_status === 'CANCELED');
    expect(updatesOf(client, part.client_order_id)).toEqual(['SUBMITTED', 'PART_FILLED', 'CANCELED']);
  });
});
