// @vitest-environment happy-dom
import { act, cleanup, render, renderHook, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { CtpTradingContext } from '../../../shared/trading/provider/trading-context';
import { createTradingCore } from '../../../shared/trading/provider/trading-core';
import { StartDueStopDialog } from './StartDueStopDialog';
import { useConditionalOrderDeeds } from './use-conditional-order-deeds';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
const showOrderNotice = vi.hoisted(() => vi.fn());
vi.mock('../../../shared/order-tickets/sending/order-notice', () => ({ showOrderNotice }));
afterEach(() => {
  showOrderNotice.mockClear();
  cleanup();
  vi.unstubAllGlobals();
});

const STOP = {
  conditionalId: 'a',
  instrumentId: 'rb2610',
  side: 'SELL_STP',
  triggerPrice: 3400,
  status: 'WAITING',
  enabled: false,
} as ConditionalOrder;

it.each([
  ['waits for its price', 3401, true, true, true],
  ['would go out at once', 3400, true, true, false],
  ['is only stopped', 3390, false, true, true],
  ['would be started while the quotes are interrupted', 3401, true, false, false],
  ['would be started without any price', undefined, true, true, false],
  ['is stopped while the quotes are interrupted', 3401, false, false, true],
])('a stop order that %s: at %d, switched on %s', async (_case, lastPrice, enabled, isLive, isSent) => {
  const sent: unknown[] = [];
  vi.stubGlobal('electronAPI', {
    async invokeCtp(command: unknown) {
      sent.push(command);
      return { status: 'sent' };
    },
    sendCtp: () => {},
  });
  const core = createTradingCore();
  core.store.applyStatePatch({
    conditionalOrders: [STOP],
    wsStatus: 'connected',
    mdFrontConnected: isLive,
    health: { ...core.store.getState().health, gateway: 'responsive', quotes: 'live' },
  });
  if (lastPrice) core.marketDataBus.publishBatch([{ instrumentId: 'rb2610', lastPrice } as MarketTick]);
  const wrapper = ({ children }: { children: ReactNode }) => (
    <CtpTradingContext value={core}>{children}</CtpTradingContext>
  );
  const askToStart = vi.fn<Parameters<typeof useConditionalOrderDeeds>[0]>();
  const { result } = renderHook(() => useConditionalOrderDeeds(askToStart), { wrapper });
  await act(async () => result.current.onSetEnabled('a', enabled));
  const [[due, start] = []] = askToStart.mock.calls;
  expect([sent.length, due?.order]).toEqual(isSent ? [1, undefined] : [0, STOP]);
  if (isSent) return;
  await act(async () => start?.());
  expect(sent).toEqual([
    { type: 'set-conditional-order-enabled', input: { conditionalId: 'a', enabled: true } },
  ]);
});

it('is asked about as it is by the time of the answer: another window may have changed it', () => {
  const core = createTradingCore();
  const report = (volume: number) =>
    act(() => {
      const conditionalOrders = [{ ...STOP, volume }];
      core.store.applyStatePatch({ conditionalOrders, isLoggedIn: true, wsStatus: 'connected' });
      core.sessionRuntime.sync(core.store.getState());
    });
  report(2);
  render(
    <CtpTradingContext value={core}>
      <StartDueStopDialog order={{ ...STOP, volume: 2 }} onConfirm={() => {}} onClose={() => {}} />
    </CtpTradingContext>,
  );
  report(9);
  expect(screen.getByRole('dialog').textContent).toContain('9手');
});

it('is told of as it was asked for last, and deleted once, however late the answers are', async () => {
  const answers: ((outcome: { status: 'sent' }) => void)[] = [];
  const invokeCtp = () => new Promise((resolve) => answers.push(resolve));
  vi.stubGlobal('electronAPI', { invokeCtp, sendCtp: () => {} });
  const core = createTradingCore();
  core.store.applyStatePatch({ conditionalOrders: [STOP] });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <CtpTradingContext value={core}>{children}</CtpTradingContext>
  );
  const { result } = renderHook(() => useConditionalOrderDeeds((_due, start) => start()), { wrapper });
  result.current.onSetEnabled('a', true);
  result.current.onSetEnabled('a', false);
  result.current.onDelete('a');
  result.current.onDelete('a');
  expect(answers).toHaveLength(3);
  for (const index of [1, 0, 2]) await act(async () => answers[index]?.({ status: 'sent' }));
  expect(showOrderNotice.mock.calls.map(([{ title }]) => title)).toEqual(['条件单已停止', '条件单已删除']);
});
