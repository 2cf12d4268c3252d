import { afterEach, expect, it, vi } from 'vitest';
import type { OrderSubmissionResult } from '@/ctp-trading/requests/place-order';
import { DEFAULT_TRADING_STATE } from '@/ctp-trading/state/trading-state';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import { readRuntimeLogs } from '../state/runtime-log';
import { createTradingCore } from './trading-core';

afterEach(() => vi.unstubAllGlobals());

it.each<[string, Partial<OrderSubmissionResult> | Error]>([
  ['下单 rb2610 买 开仓 1手 @ 3500', { success: true }],
  ['下单失败 rb2610 买 开仓 1手 @ 3500：资金不足', { errorCode: 'X', errorMessage: '资金不足' }],
  ['下单失败 rb2610 买 开仓 1手 @ 3500：X', { errorCode: 'X' }],
  ['下单失败 rb2610 买 开仓 1手 @ 3500：未连接到服务器', new Error('未连接到服务器')],
  [
    '委托状态未知 rb2610 买 开仓 1手 @ 3500：连接已断开',
    { errorCode: 'ORDER_SUBMISSION_UNKNOWN', errorMessage: '连接已断开' },
  ],
])('notes in the log: %s', async (line, answer) => {
  const invokeCtp = async () => {
    if (answer instanceof Error) throw answer;
    return { success: false, ...answer };
  };
  vi.stubGlobal('electronAPI', { invokeCtp });
  const state = {
    ...DEFAULT_TRADING_STATE,
    wsStatus: 'connected',
    isLoggedIn: true,
    instruments: [sampleInstrument()],
  } as const;
  const order = {
    instrumentId: 'rb2610',
    exchangeId: 'SHFE',
    direction: 'LONG',
    offset: 'OPEN',
    price: 3500,
    volume: 1,
  } as const;
  await createTradingCore()
    .orderRuntime.submit(state, order)
    .catch(() => {});
  const [latest] = readRuntimeLogs();
  expect(`${latest?.event} ${latest?.detail}`).toBe(line);
});
