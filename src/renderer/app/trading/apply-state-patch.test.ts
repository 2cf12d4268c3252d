import { beforeEach, expect, it, vi } from 'vitest';
import { DEFAULT_ACCOUNT } from '@/ctp-trading/records/account';
import type { TradingStatePatch } from '@/ctp-trading/state/trading-state';
import { TradingStore } from '@/ctp-trading/state/trading-store';
import { sampleTrade } from '@/ctp-trading/testing/sample-records';
import { CtpSessionRuntime } from '../../shared/trading/state/ctp-session-runtime';
import { readRuntimeLogs } from '../../shared/trading/state/runtime-log';
import { applyStatePatchWithRuntimeLog } from './apply-state-patch';
import { SessionLogGate } from './session-log-gate';

vi.mock('../../shared/trading/state/trading-logger', () => ({ tradingLogger: { info: () => {} } }));

const account = { ...DEFAULT_ACCOUNT, accountId: '8001' };
const login: TradingStatePatch = { account, isLoggedIn: true, wsStatus: 'connected' };
const trade = (tradeKey: string, eventSource = 'realtime') => sampleTrade({ tradeKey, eventSource });

let known: number;
beforeEach(() => {
  known = readRuntimeLogs()[0]?.id ?? 0;
});

it.each<[string, TradingStatePatch[], string[]]>([
  ['a login', [login], ['登录 账户 8001 已登录']],
  ['a link that breaks before any login', [{ wsStatus: 'error' }], []],
  [
    'a front that goes and comes back',
    [
      login,
      { connectionOverlay: 'ctp', wsStatus: 'disconnected', statusMessage: '交易前置已断开' },
      { connectionOverlay: 'recovering' },
      { connectionOverlay: null, wsStatus: 'connected', statusMessage: '连接已恢复' },
      { wsStatus: 'connecting' },
      { wsStatus: 'connected' },
    ],
    ['登录 账户 8001 已登录', '断线 交易前置已断开', '重连 连接已恢复'],
  ],
  [
    'a logout, which is no break',
    [login, { account: DEFAULT_ACCOUNT, isLoggedIn: false, wsStatus: 'disconnected' }, { wsStatus: 'error' }],
    ['登录 账户 8001 已登录'],
  ],
  [
    'fills: each live one once, the earliest first',
    [
      { trades: [trade('2', 'query')] },
      { trades: [trade('4'), trade('3'), trade('2', 'query')] },
      { trades: [trade('3'), trade('4')] },
    ],
    ['成交 rb2610 买 开仓 1手 @ 3500', '成交 rb2610 买 开仓 1手 @ 3500'],
  ],
])('notes %s', (_what, patches, expected) => {
  const store = new TradingStore();
  const session = new CtpSessionRuntime();
  const gate = new SessionLogGate();
  for (const patch of patches) applyStatePatchWithRuntimeLog(store, patch, gate, session);
  const entries = readRuntimeLogs().filter(({ id }) => id > known);
  expect(entries.map(({ event, detail }) => `${event} ${detail}`).reverse()).toEqual(expected);
});
