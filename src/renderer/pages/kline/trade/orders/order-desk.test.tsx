// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { RequestCommand } from '@/ctp-trading/requests/trading-command';
import { sampleOrder, samplePosition } from '@/ctp-trading/testing/sample-records';
import { CtpTradingContext } from '../../../../shared/trading/provider/trading-context';
import { createTradingCore } from '../../../../shared/trading/provider/trading-core';
import { usePositionDesk } from '../position/use-position-desk';
import type { TradeDesk } from '../use-trade-desk';
import { useReprice } from './use-reprice';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
const told = vi.hoisted(() => vi.fn());
vi.mock('../../../../shared/order-tickets/sending/order-notice', () => ({
  showOrderNotice: ({ tone, title }: { tone: string; title: string }) => told(`${tone} ${title}`),
}));

const openStopOrder = vi.hoisted(() => vi.fn());
vi.mock('../../../../shared/order-tickets/stop-orders/open-stop-orders', () => ({
  openStopOrder,
  useIsStopOrderOpen: () => false,
}));

const invokeCtp = vi.fn<(command: RequestCommand) => Promise<unknown>>();
beforeEach(() => {
  told.mockClear();
  invokeCtp.mockReset();
  vi.stubGlobal('electronAPI', { invokeCtp, sendCtp: () => {} });
});
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

function openTrading<Desk>(useDesk: () => Desk, isReady: boolean) {
  const core = createTradingCore();
  core.store.applyStatePatch({ isLoggedIn: isReady, wsStatus: isReady ? 'connected' : 'disconnected' });
  core.sessionRuntime.sync(core.store.getState());
  const { result } = renderHook(useDesk, {
    wrapper: ({ children }) => <CtpTradingContext value={core}>{children}</CtpTradingContext>,
  });
  return result;
}
const openReprice = (isReady = true) => openTrading(useReprice, isReady);

it.each([
  [{ status: 'submitted', clientOrderId: 'x', volume: 5 }, 'success 改单已提交'],
  [{ status: 'replacement-not-sent', volume: 5 }, 'error 新委托未提交'],
  [
    { status: 'replacement-unknown', clientOrderId: 'x', volume: 5, errorMessage: '' },
    'warning 委托状态未知',
  ],
  [{ status: 'cancel-not-sent' }, 'warning 改单未执行'],
  [{ status: 'cancel-timeout' }, 'error 撤单结果未确认'],
  [{ status: 'original-filled' }, 'warning 原委托已全部成交'],
])('tells how a change of price ended: $status', async (answer, notice) => {
  const reprice = openReprice();
  invokeCtp.mockResolvedValue(answer);
  await act(() => reprice.current(sampleOrder(), 3487, 1));
  const [command] = invokeCtp.mock.calls[0] ?? [];
  expect(command).toMatchObject({ type: 'reprice-order', input: { newPrice: 3487 } });
  expect(told.mock.calls.flat()).toEqual(['loading 改单中', notice]);
});

it('changes no price while the session is lost', async () => {
  const reprice = openReprice(false);
  await act(() => reprice.current(sampleOrder(), 3487, 1));
  expect([invokeCtp.mock.calls, told.mock.calls.flat()]).toEqual([[], ['error 交易未就绪']]);
});

it.each([true, false])('begins to protect a position only while orders can be sent: %s', (isReady) => {
  openStopOrder.mockClear();
  const positions = [samplePosition()];
  const trade = { productClass: '1', priceStep: 1, readLastPrice: () => 3500 };
  const desk = openTrading(() => usePositionDesk(positions, trade as unknown as TradeDesk), isReady);
  act(() => {
    expect(desk.current.onProtect('stop-loss', 3490)).toBe(isReady);
    expect(desk.current.onProtect('take-profit', 3510)).toBe(isReady);
    desk.current.onClose();
  });
  expect(openStopOrder).toHaveBeenCalledTimes(isReady ? 1 : 0);
  expect(told.mock.calls.flat()).toEqual(isReady ? [] : Array(3).fill('error 交易未就绪'));
});
