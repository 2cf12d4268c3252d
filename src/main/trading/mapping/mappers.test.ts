/*
 * Checks how gateway frames become records, and a few helpers that work on error contexts, log
 * output and the gateway's address. Mappers of a single frame share one table: each entry has a
 * mapper, a frame it accepts and cases that overwrite some fields, and the runner below the table
 * merges the two and compares. Mappers of lists, rules and refusals have tests of their own, since
 * their results need other comparisons. No state is shared between the tests, so they can run in
 * any order.
 */
import { describe, expect, it } from 'vitest';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import { queryTypeFromErrorContext } from '@/ctp-trading/vocabulary/query-types';
import { gatewayUrl, redactRequestForLog } from '@/gateway-protocol/message';
import { mapAccount } from './map-account';
import { mapBankTransferSerial, mapBankTransferStage } from './map-bank-transfer';
import { mapInstruments } from './map-catalog';
import { mapConditionalOrder } from './map-conditional-order';
import { mapExecOrder } from './map-exec-order';
import { mapThresholdRules, normalizeThresholdCheckItems } from './map-info-rate';
import { mapMarketData } from './map-market-data';
import { mapOrder, mapOrderErrorDetail, mapTrade } from './map-orders';
import { mapPosition, mapPositionCombine } from './map-positions';
import { mapSiteProbeResult, mapSites } from './map-sites';

/**
 * Stands for the padding in text fields. The order cases use it behind a system id, where it has
 * to go while the leading blanks stay, and in an instrument id of nothing but NULs and a blank,
 * which counts as no instrument.
 */
const NUL = '\u0000';

/** Maps frames that differ from a complete one in a few fields, and looks at a few fields of the result. */
describe.each([
  {
    name: 'order',
    map: mapOrder,
    frame: {
      instrument_id: 'rb2610',
      direction: 'BUY',
      offset: '0',
      front_id: 1,
      session_id: 99,
      client_order_id: 'web-1',
      order_status: 'SUBMITTED',
    },
    cases: [
      [{ order_status: undefined }, 'Order without a status'],
      [{ volume_traded: 1.7976931348623157e308 }, { volumeTraded: 0 }],
      [
        { order_sys_id: `      12345${NUL}` },
        { orderSysIdRaw: '      12345', orderSysId: '12345', orderId: '12345' },
      ],
      [{ order_ref: '' }, { orderId: '1|99|web-1', orderSysId: '' }],
      [{ order_ref: '7' }, { orderId: '1|99|7' }],
      [{ price: 0, limit_price: 3500 }, { price: 0 }],
      [{ price: null, limit_price: '3500' }, { price: 3500 }],
      [
        { order_status: 'a', order_terminal: '1' },
        { status: 'UNKNOWN', orderTerminal: true },
      ],
      [
        { hedge_flag: '' },
        { hedgeFlag: 'SPECULATION', orderTime: expect.stringMatching(/^\d\d:\d\d:\d\d$/) },
      ],
      [{ instrument_id: `${NUL}${NUL} ` }, null],
      [{ offset: '2' }, { offset: 'CLOSE' }],
      [{ offset: '8' }, 'Unknown offset: 8'],
      [{ direction: '0' }, 'Unknown direction: 0'],
    ],
  },
  {
    name: 'trade',
    // The instrument list is needed because the frame has no exchange_id. For rb2610 the sample
    // instrument supplies SHFE, which also becomes the first part of the trade key; xx2610 is not
    // in the list, so its exchange stays empty and the key begins with a bar.
    map: (data: object) => mapTrade({ ...data }, [sampleInstrument()]),
    frame: {
      instrument_id: 'rb2610',
      direction: 'SELL',
      offset: 'CLOSE_TODAY',
      trade_id: ' 5 ',
      order_sys_id: ' 12',
    },
    cases: [
      [{}, { exchangeId: 'SHFE', tradeKey: 'SHFE|rb2610|12|5', offset: 'CLOSETODAY', hedgeFlag: '' }],
      [{ instrument_id: 'xx2610' }, { exchangeId: '', tradeKey: '|xx2610|12|5' }],
      [{ commission_available: false }, { commissionAvailable: false, commission: 0 }],
      [{ trade_id: null }, 'Trade without its numbers'],
      [{ volume: 1.7976931348623157e308 }, 'Trade without its numbers'],
    ],
  },
  {
    name: 'position',
    map: mapPosition,
    frame: { instrument_id: 'rb2610', pos_direction: '2', position: '10' },
    cases: [
      [{}, { posDirection: 'LONG', position: 10, todayPosition: 0, positionRevision: undefined }],
      [
        { position_revision: 'x', login_generation: 7 },
        { positionRevision: 0, loginGeneration: 7 },
      ],
      [{ open_cost: 1.7976931348623157e308 }, { openCost: 0 }],
      [{ instrument_id: undefined }, null],
      [{ pos_direction: '1' }, 'Unknown direction: 1'],
    ],
  },
  {
    name: 'combination position',
    map: mapPositionCombine,
    frame: { comb_instrument_id: 'SPD rb2610&hc2610', direction: 'sell' },
    cases: [
      [
        { open_price: '3', position_price: -2, leg_volume_multiple: -5 },
        { direction: 'SHORT', openPrice: null, positionPrice: -2, legVolumeMultiple: 0 },
      ],
      [{ direction: '2' }, null],
    ],
  },
  {
    name: 'conditional order',
    map: mapConditionalOrder,
    frame: {
      conditional_order_id: 'c1',
      instrument_id: 'rb2610',
      side: 'BUY_STP',
      status: 'WAITING',
      trigger_price: 3500,
      offset: 'OPEN',
    },
    cases: [
      [{}, { limitPrice: 3500, timeInForce: 'GFD', enabled: true, recoveryRecheck: undefined }],
      [
        { enabled: '0', price_mode: 'mid', recovery_recheck: true },
        { enabled: false, priceMode: 'mid' },
      ],
      [
        { price_mode: 'best', client_order_id: '' },
        { priceMode: undefined, clientOrderId: undefined },
      ],
      [{ side: 'BUY' }, null],
      [{ status: '' }, null],
      [{ time_in_force: 'GTC' }, null],
      [{ offset: '9' }, 'Unknown offset: 9'],
    ],
  },
  {
    name: 'exercise order',
    map: mapExecOrder,
    frame: {
      instrument_id: 'm2609-C-3000',
      offset: 'CLOSE',
      front_id: 1,
      session_id: 2,
      client_exec_order_id: 'x',
    },
    cases: [
      [{ exec_order_sys_id: '  8' }, { execOrderId: '8', execOrderSysIdRaw: '  8' }],
      [{ action_type: 'exec' }, { execOrderId: '1|2|x', actionType: 'UNKNOWN', execResult: 'UNKNOWN' }],
      [{ client_exec_order_id: '' }, null],
    ],
  },
  {
    name: 'transfer record',
    map: mapBankTransferSerial,
    frame: { error_msg: 'x' },
    cases: [
      [{ amount: 0 }, null],
      [
        { trade_code: '202002', amount: 5 },
        { direction: 'withdraw', amount: 5, errorMsg: 'x' },
      ],
      [{ amount: 5, availability: 'invalid' }, { availability: 'unconfirmed' }],
      [{ amount: 5, availability: 'invalid', error_id: 3 }, { availability: 'invalid' }],
    ],
  },
  {
    name: 'transfer stage',
    // The direction goes in twice, as an argument and inside the frame, so that a case can change
    // it like any other field. It decides which amounts survive: bankFetchAmount is kept for
    // 'balance' but not for 'deposit'.
    map: (data: { direction?: string }) => mapBankTransferStage('r', data.direction, data),
    frame: { direction: 'balance', stage: 'succeeded', bank_use_amount: '5', bank_fetch_amount: 4 },
    cases: [
      [{}, { reqId: 'r', bankUseAmount: undefined, bankFetchAmount: 4 }],
      [{ direction: 'deposit' }, { bankFetchAmount: undefined }],
      [{ stage: 'done' }, null],
      [{ direction: 'other' }, null],
    ],
  },
  {
    name: 'market tick',
    map: mapMarketData,
    frame: { instrument_id: 'rb2610' },
    cases: [
      [{}, { lastPrice: 0, updateMillisec: undefined }],
      [
        { bid_price2: 3500, ask_volume2: 10 },
        { bidPrice2: 3500, bidVolume2: undefined, askVolume2: undefined },
      ],
      [
        { bid_price3: 3499, bid_volume3: 4 },
        { bidPrice2: undefined, bidPrice3: 3499, bidVolume3: 4 },
      ],
      [{ pre_close_price: 0, pre_close: 3000 }, { preClose: 0 }],
      [
        { pre_close: 3000, openInterest: 8 },
        { preClose: 3000, openInterest: 8 },
      ],
      [
        { trading_day: '00000000', update_time: '09:30:00' },
        { tradingDay: undefined, updateTime: '09:30:00' },
      ],
      [{ instrument_id: '' }, null],
    ],
  },
] as {
  name: string;
  map: (data: object) => object | null;
  /**
   * Has to be a frame that the mapper accepts, or a case could fail for a reason other than the
   * fields it changes.
   */
  frame: object;
  /**
   * The kind of expected value picks the check: a text is part of the error message, null means
   * that the mapper gives no record, and an object holds just the fields of interest.
   */
  cases: [fields: object, expected: object | string | null][];
}[])('$name', ({ map, frame, cases }) => {
  it.each(cases)('with %o', (fields, expected) => {
    // Fields of the case win over those of the frame. A field set to undefined overwrites too,
    // which is how a case takes away something that the frame has, such as the status of an order.
    // Mapping is put off into a function because toThrow has to call it itself.
    const read = () => map({ ...frame, ...fields });
    // For an object, the expected fields are laid over a second result of the same mapping, so
    // fields that a case does not name cannot make it fail. A new field in a record therefore
    // needs no change here. As toEqual treats an undefined property like a missing one, a case can
    // write undefined for a field that the mapper leaves out.
    if (typeof expected === 'string') expect(read).toThrow(expected);
    else if (expected === null) expect(read()).toBeNull();
    else expect(read()).toEqual({ ...read(), ...expected });
  });
});

describe('lists', () => {
  it('marks the current site and gives links to companies only', () => {
    // Every row gets the same links, so only its node type can make the difference. The empty
    // second link shows that even a group gets no openAccountUrl without a text.
    const links = { website_url: 'https://a', open_account_url: '' };
    // The second row has the number 7 where the frame has the text '7'. Its siteId reads the same,
    // but it is not the current site.
    const sites = mapSites({
      site_id: '7',
      sites: [
        { site_id: '7', node_type: 'group', ...links },
        { site_id: 7, node_type: 'site', parent_id: '7', ...links },
        { site_id: '8', node_type: 'other', ...links },
      ],
    });
    const named = { siteName: '', brokerId: '' };
    // toStrictEqual tells a missing key from an undefined one, unlike toEqual. It proves that the
    // links, the parent and the unknown node type 'other' leave no key behind.
    expect(sites).toStrictEqual([
      { ...named, siteId: '7', isCurrent: true, nodeType: 'group', websiteUrl: 'https://a' },
      { ...named, siteId: '7', isCurrent: false, nodeType: 'site', parentId: '7' },
      { ...named, siteId: '8', isCurrent: false },
    ]);
    // Something other than a list counts as an empty one and does not throw.
    expect(mapSites({ sites: 'none' })).toEqual([]);
  });

  it('reads the result of a probe', () => {
    // The status 'timeout' comes with a latency of 3000, which is how long the wait was and must
    // not show up as a measured value.
    const sites = [{ td_status: 'ok', td_latency_ms: 12, md_status: 'timeout', md_latency_ms: 3000 }];
    // Used twice: beside a success it has to disappear, without one it has to come through.
    const error = { code: 'X', message: 'y' };
    const result = mapSiteProbeResult({ success: true, sites, error });
    expect(result).toMatchObject({ success: true, errorCode: '', errorMessage: '' });
    expect(result.sites[0]).toMatchObject({ tdStatus: 'ok', tdLatencyMs: 12, mdStatus: 'timeout' });
    expect(result.sites[0]).not.toHaveProperty('mdLatencyMs');
    // A frame without the success flag counts as failed, and missing sites become an empty list.
    expect(mapSiteProbeResult({ error })).toEqual({
      success: false,
      sites: [],
      errorCode: 'X',
      errorMessage: 'y',
    });
  });

  it('reads instruments, with their own maximum only where there is one', () => {
    // A maximum of 0 means that the instrument has none of its own, so the key is left out.
    // Numbers may come as text, but is_trading may not: 'true' in quotes reads as false.
    const [first, second] = mapInstruments({
      items: [
        { instrument_id: 'rb2610', volume_multiple: '10', max_limit_order_volume: 0, is_trading: 'true' },
        { instrument_id: 'hc2610', max_limit_order_volume: 200, is_trading: true },
      ],
    });
    expect(first).toMatchObject({ volumeMultiple: 10, isTrading: false });
    expect(first).not.toHaveProperty('maxLimitOrderVolume');
    expect(second).toMatchObject({ maxLimitOrderVolume: 200, isTrading: true });
  });

  it('leaves out the amounts that an account report does not have', () => {
    // Two kinds of absence meet here: a missing balance becomes 0, while missing frozen cash
    // leaves no key, so that a reader can tell it from a reported 0.
    const account = mapAccount({ available: 5, curr_margin: 3 });
    expect(account).toMatchObject({ balance: 0, available: 5, margin: 3 });
    expect(account).not.toHaveProperty('frozenCash');
  });
});

it('reads threshold rules and checks, without what it does not know', () => {
  const known = { indicator: 'cancel_count', op: '', threshold: '50' };
  // Three rows that have to be dropped without harm to the good one: no record at all, an unknown
  // operator, and an indicator named like a method that every plain object inherits, which a
  // careless lookup in an object would find.
  const strange = [null, { ...known, op: '=' }, { ...known, indicator: 'toString' }];
  // An empty operator falls back to '>=', unlike the unknown '=', which costs the row its place.
  // The items keep the gateway's spelling of the names, and values that were not reported are 0 or
  // false.
  expect(normalizeThresholdCheckItems([known, ...strange])).toEqual([
    {
      indicator: 'cancel_count',
      op: '>=',
      threshold: 50,
      current_value: 0,
      predicted_value: 0,
      triggered: false,
    },
  ]);
  // The rules use the record's own spelling instead, and take exchange and product from the
  // instrument list, as the row names only the instrument.
  expect(
    mapThresholdRules([{ ...known, instrument_id: 'rb2610' }, ...strange], [sampleInstrument()]),
  ).toEqual([
    {
      instrumentId: 'rb2610',
      exchangeId: 'SHFE',
      productId: 'rb',
      indicator: 'cancel_count',
      op: '>=',
      threshold: 50,
      enabled: true,
    },
  ]);
});

it('names the order that a refusal is about, if any', () => {
  expect(mapOrderErrorDetail(undefined)).toBeUndefined();
  expect(mapOrderErrorDetail({})).toBeUndefined();
  // The empty account id gives way to the investor id, and the volume comes from
  // volume_total_original because there is no volume. The direction stays '0' as reported, a code
  // that mapOrder would reject.
  expect(
    mapOrderErrorDetail({ account_id: '', investor_id: '8001', direction: '0', volume_total_original: 2 }),
  ).toMatchObject({ accountId: '8001', direction: '0', volume: 2 });
});

// Contexts come as names of answers and of requests. Some begin alike, such as ReqQryTrade and
// ReqQryTradingAccount, and must not be taken for one another; an order request belongs to no
// query.
it.each([
  ['OnRspQryInvestorPositionDetail', 'query.positions_detail'],
  ['OnRspQrySettlementInfoConfirm', 'settlement.query_confirm'],
  ['ReqQryExecOrder', 'query.exec_orders'],
  ['ReqQryTradingAccount', 'query.account'],
  ['ReqQryTrade', 'query.trades'],
  ['OrderInsert', undefined],
])('%s belongs to %s', (context, query) => {
  expect(queryTypeFromErrorContext(context)).toBe(query);
});

it('keeps secrets out of logs and the token whole in the address', () => {
  const harmless = { instrument_id: 'rb2610' };
  // With nothing to hide, the very same object comes back, not a copy.
  expect(redactRequestForLog(harmless)).toBe(harmless);
  const secret = { fund_password: '', bank_account: '6222021234567890', password: 'p', amount: 5 };
  const logged = redactRequestForLog(secret);
  // An empty password is masked like any other, so the log does not tell that it was empty. The
  // account number keeps its last four digits.
  expect(logged).toEqual({ fund_password: '***', bank_account: '****7890', password: '***', amount: 5 });
  // Masking works on a copy: the request itself must still hold the real password.
  expect(secret.password).toBe('p');
  // Unescaped, the '&' would end the token after its first letter. An empty token leaves the whole
  // parameter out.
  expect(gatewayUrl('127.0.0.1', 9100, 'a&b=')).toBe('ws://127.0.0.1:9100?token=a%26b%3D');
  expect(gatewayUrl('127.0.0.1', 9100, '')).toBe('ws://127.0.0.1:9100');
});
