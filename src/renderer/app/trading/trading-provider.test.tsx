// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CtpSnapshot } from '@/bridge';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { type MarketBatchText, writeMarketBatch } from '@/ctp-trading/replica/market-batch';
import { describeStateChange, type StateUpdate } from '@/ctp-trading/replica/state-update';
import { DEFAULT_TRADING_STATE, type TradingState } from '@/ctp-trading/state/trading-state';
import { HealthNotice } from '../../shared/trading/health/HealthNotice';
import { useCtpSession } from '../../shared/trading/provider/hooks';
import { LiveQuote } from '../../shared/trading/quotes/LiveQuote';
import { MARKET_DATA_UI_BATCH_MS, QUOTE_STALE_AFTER_MS } from '../../shared/trading/quotes/market-data-bus';
import {
  useCtpMarketDataDemand,
  useCtpMarketDataValue,
  useCtpQuoteStatus,
} from '../../shared/trading/quotes/quote-hooks';
import { CtpTradingProvider } from './CtpTradingProvider';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));

const tick = (instrumentId: string, lastPrice: number) => ({ instrumentId, lastPrice }) as MarketTick;
const READY: TradingState = { ...DEFAULT_TRADING_STATE, isLoggedIn: true, wsStatus: 'connected' };

/** The main process's end of the bridge. */
function createMainProcess() {
  let answer: (snapshot: CtpSnapshot) => void = () => {};
  const snapshot = new Promise<CtpSnapshot>((resolve) => {
    answer = resolve;
  });
  let known: TradingState | undefined;
  const sendCtp = vi.fn();
  const bridge = {
    sendCtp,
    subscribeCtp: () => snapshot,
    unsubscribeCtp: vi.fn(),
    onCtpStatePatch: vi.fn((_listener: (update: StateUpdate) => void) => vi.fn()),
    onCtpMarketBatch: vi.fn((_listener: (text: MarketBatchText) => void) => vi.fn()),
    onCtpRiskRequest: () => vi.fn(),
    onCtpFeedback: () => vi.fn(),
  };
  return {
    bridge,
    sendCtp,
    publish(state: TradingState) {
      for (const update of describeStateChange(known, state))
        bridge.onCtpStatePatch.mock.lastCall?.[0](update);
      known = state;
    },
    answer: (marketData: MarketTick[]) => act(async () => answer({ marketData })),
    quote: (ticks: MarketTick[], reset?: true) =>
      bridge.onCtpMarketBatch.mock.lastCall?.[0](writeMarketBatch({ ticks, ...(reset && { reset }) })),
  };
}

let main: ReturnType<typeof createMainProcess>;
beforeEach(() => {
  vi.useFakeTimers();
  main = createMainProcess();
  vi.stubGlobal('electronAPI', main.bridge);
});
afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});
const pass = (milliseconds: number) => act(() => vi.advanceTimersByTime(milliseconds));

const IDS = Array.from({ length: 500 }, (_, index) => `m${index}`);
const drawn = new Map<string, number>();
const lastPrice = (quote: MarketTick | undefined) => quote?.lastPrice;

function Cell({ id }: { id: string }) {
  const price = useCtpMarketDataValue(id, true, lastPrice);
  drawn.set(id, (drawn.get(id) ?? 0) + 1);
  return <span data-testid={id}>{price ?? '-'}</span>;
}

let listDrawn = 0;
function List() {
  useCtpMarketDataDemand('list', IDS, true);
  listDrawn += 1;
  return IDS.map((id) => <Cell key={id} id={id} />);
}

it('brings quotes to the cells that show them, and to nothing else', async () => {
  render(<List />, { wrapper: CtpTradingProvider });
  main.publish(READY);
  await main.answer([tick('m1', 10)]);
  pass(MARKET_DATA_UI_BATCH_MS);
  expect(screen.getByTestId('m1').textContent).toBe('10');
  drawn.clear();
  listDrawn = 0;

  const changed = IDS.slice(100, 300);
  for (const price of [1, 2, 3]) main.quote(changed.map((id) => tick(id, price)));
  main.quote([tick('m1', 10)]);
  pass(MARKET_DATA_UI_BATCH_MS);
  expect([...drawn]).toEqual(changed.map((id) => [id, 1]));
  expect(listDrawn).toBe(0);
  expect(screen.getByTestId('m299').textContent).toBe('3');

  act(() => main.quote([], true));
  expect(screen.getByTestId('m299').textContent).toBe('-');
});

it('asks for its quotes again after every login, and gives them up when it goes', async () => {
  const { unmount } = render(<List />, { wrapper: CtpTradingProvider });
  const demands = () => main.sendCtp.mock.calls.map(([{ symbols }]) => symbols.length);
  main.publish({ ...READY, isLoggedIn: false });
  await main.answer([]);
  expect(demands()).toEqual([500]);
  act(() => main.publish(READY));
  act(() => main.publish({ ...READY, connectionOverlay: 'backend' }));
  act(() => main.publish(READY));
  expect(demands()).toEqual([500, 500, 500]);
  unmount();
  expect(demands().at(-1)).toBe(0);
  expect(main.bridge.unsubscribeCtp).toHaveBeenCalledOnce();
});

const Age = () => (
  <LiveQuote instrumentId="a">
    {useCtpSession().status} {useCtpQuoteStatus('a')}
  </LiveQuote>
);

it('shows that a quote has grown old without a further tick', async () => {
  const { container } = render(<Age />, { wrapper: CtpTradingProvider });
  expect(container.textContent).toBe('idle disconnected');
  main.publish(READY);
  await main.answer([tick('a', 1)]);
  expect(container.textContent).toBe('ready ready');
  pass(QUOTE_STALE_AFTER_MS + 1000);
  expect(container.textContent).toBe('ready stale');
  expect(screen.getByTitle('行情长时间未更新')).toBeTruthy();
  main.quote([tick('a', 1)]);
  pass(MARKET_DATA_UI_BATCH_MS);
  expect(container.textContent).toBe('ready ready');
  act(() => main.publish({ ...READY, connectionOverlay: 'ctp' }));
  expect(container.textContent).toBe('recovering disconnected');
});

it('says what on the screen cannot be trusted, and calls no quote live that stands still', async () => {
  const { container } = render(
    <>
      <HealthNotice />
      <Age />
    </>,
    { wrapper: CtpTradingProvider },
  );
  main.publish(READY);
  await main.answer([tick('a', 1)]);
  const notices = () => screen.queryAllByRole('status').map(({ textContent }) => textContent);
  expect([notices(), container.textContent]).toEqual([[], expect.stringMatching(/ready ready$/)]);
  const health = { gateway: 'unresponsive', quotes: 'live', outdated: ['positions', 'account'] } as const;
  act(() => main.publish({ ...READY, health }));
  expect(notices()).toEqual([
    '交易网关没有响应，暂停新委托，撤单仍可发出',
    '持仓、资金可能不是最新，正在重新查询',
  ]);
  expect(container.textContent).toMatch(/ready disconnected$/);
});

function Reason() {
  const session = useCtpSession();
  return 'message' in session ? session.message : '';
}

it('says outside the desktop client that there is no trading', () => {
  vi.stubGlobal('electronAPI', undefined);
  const { container } = render(<Reason />, { wrapper: CtpTradingProvider });
  expect(container.textContent).toBe('CTP 交易仅支持在桌面客户端中使用');
  expect(() => render(<Reason />)).toThrow('useCtpSession must be used inside CtpTradingProvider');
});
