// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { createRef } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Order } from '@/ctp-trading/records/order';
import type { RequestCommand } from '@/ctp-trading/requests/trading-command';
import type { TradingStatePatch } from '@/ctp-trading/state/trading-state';
import { sampleOrder } from '@/ctp-trading/testing/sample-records';
import { useWorkspaceStore } from '../../../../ground/desk/tabs/workspace-store';
import { createValueSource } from '../../../../shared/candles/values/value-source';
import { OpenQuestions } from '../../../../shared/order-tickets/questions/OpenQuestions';
import { CtpTradingContext } from '../../../../shared/trading/provider/trading-context';
import { createTradingCore } from '../../../../shared/trading/provider/trading-core';
import { type PriceScale, readPriceScale } from '../price-scale';
import { allowCaptures, MOUSE, mouseAt, STILL_CHART, stillChart } from '../testing/still-chart';
import type { TradeView } from '../use-trade-view';
import { ChartOpenOrdersOverlay } from './ChartOpenOrdersOverlay';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
const told = vi.hoisted(() => vi.fn());
vi.mock('../../../../shared/order-tickets/sending/order-notice', () => ({
  showOrderNotice: ({ title }: { title: string }) => told(title),
}));

const scale = createValueSource<PriceScale | null>(readPriceScale(STILL_CHART));
const view = {
  scale,
  labelScale: scale,
  position: createValueSource(null),
} as unknown as TradeView;

const invokeCtp = vi.fn<(command: RequestCommand) => Promise<unknown>>();
const order = sampleOrder();

function showOrders() {
  const core = createTradingCore();
  const report = (patch: TradingStatePatch) =>
    act(() => {
      core.store.applyStatePatch(patch);
      core.sessionRuntime.sync(core.store.getState());
    });
  report({ isLoggedIn: true, wsStatus: 'connected', orders: [order] });
  const surface = createRef<HTMLDivElement>();
  const chart = { chart: STILL_CHART, surface, view, priceStep: 1 };
  const draw = (hasChart: boolean) => (
    <CtpTradingContext value={core}>
      <div ref={surface}>
        {hasChart && <ChartOpenOrdersOverlay {...chart} instrumentId={order.instrumentId} />}
        {/* Beside it, as on most desks, the chart of another contract. */}
        <ChartOpenOrdersOverlay {...chart} instrumentId="m2701" />
      </div>
      <OpenQuestions />
    </CtpTradingContext>
  );
  const { rerender } = render(draw(true));
  return {
    update: (...orders: Order[]) => report({ orders }),
    /** The chart goes with the session, and comes anew. */
    breakOff() {
      report({ connectionOverlay: 'ctp', orders: [] });
      rerender(draw(false));
    },
    comeBack() {
      report({ connectionOverlay: null, orders: [order] });
      rerender(draw(true));
    },
  };
}

const label = () => screen.getByRole('button', { name: /委托 \d+手/ });
/** From 3500 down to the price. */
const dragTo = (price: number) => {
  fireEvent.pointerDown(label(), { ...MOUSE, clientY: 200 });
  fireEvent.pointerMove(document, mouseAt(price));
};
/** With the click that browsers make of it. */
const drop = () => {
  fireEvent.pointerUp(document, MOUSE);
  fireEvent.click(screen.queryByRole('button', { name: /委托 \d+手/ }) ?? document.body);
};
const button = (name: string) => screen.getByRole('button', { name });

beforeEach(() => {
  allowCaptures();
  told.mockClear();
  invokeCtp.mockReset();
  vi.stubGlobal('electronAPI', { invokeCtp, sendCtp: () => {} });
  useWorkspaceStore.setState({ activeTabId: 'tab' });
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

it('sends the price that the label shows, for the order as it then is', async () => {
  const { update } = showOrders();
  dragTo(3487);
  expect(screen.getByText('3487')).toBeTruthy();
  drop();
  const traded = { ...order, volumeTraded: 2, status: 'PART_FILLED' } as const;
  update(traded);
  expect(screen.getByText('3500 → 3487')).toBeTruthy();
  expect(screen.getByText('3 手')).toBeTruthy();
  const confirm = button('确认改价');
  let answer = (_: unknown) => {};
  invokeCtp.mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  await act(async () => {
    fireEvent.click(confirm);
    fireEvent.click(confirm);
  });
  expect(invokeCtp.mock.calls).toMatchObject([[{ type: 'reprice-order', input: { newPrice: 3487 } }]]);
  expect([screen.queryByRole('dialog'), screen.getByText('3487')]).toEqual([null, expect.anything()]);
  await act(async () => answer({ status: 'submitted', clientOrderId: 'x', volume: 3 }));
  expect(screen.queryByText('3487')).toBeNull();
});

it.each<[string, (shown: ReturnType<typeof showOrders>) => void, boolean]>([
  ['the order ends', ({ update }) => update(), true],
  ['Escape is pressed', () => fireEvent.keyDown(window, { key: 'Escape' }), false],
  ['the pointer is lost', () => fireEvent.pointerCancel(document, MOUSE), false],
  ['it leaves the candles', () => fireEvent.pointerMove(document, { ...MOUSE, clientY: 500 }), false],
  ['it comes back', () => fireEvent.pointerMove(document, { ...MOUSE, clientY: 200 }), false],
  ['the chart goes', ({ breakOff }) => breakOff(), false],
])('sends nothing when %s during a drag', (_name, happen, isGone) => {
  const shown = showOrders();
  dragTo(3487);
  act(() => void happen(shown));
  drop();
  expect([screen.queryByRole('dialog'), screen.queryByText('3487')]).toEqual([null, null]);
  expect(told.mock.calls.flat()).toEqual(isGone ? ['未发送改价'] : []);
});

it.each([
  ['撤单', () => fireEvent.click(button('撤销委托 101')), '确定撤单', 'cancel-order'],
  ['改价', () => [dragTo(3487), drop()], '确认改价', 'reprice-order'],
])(
  '%s: the question waits for a session that is interrupted, though the chart goes',
  async (...[, begin, yes, type]) => {
    const { breakOff, comeBack } = showOrders();
    act(() => void begin());
    breakOff();
    expect(screen.queryByRole('dialog')).toBeNull();
    comeBack();
    invokeCtp.mockResolvedValue({ success: true, status: 'submitted', clientOrderId: 'x', volume: 5 });
    await act(async () => fireEvent.click(button(yes)));
    expect(invokeCtp.mock.calls).toMatchObject([[{ type }]]);
    expect(screen.queryByRole('dialog')).toBeNull();
  },
);

it.each([
  [{ success: true }, false],
  [{ success: false, errorCode: 'ORDER_CANCEL_UNKNOWN' }, false],
  [{ success: false, errorMessage: '撤单被拒' }, true],
])('goes on asking only for a cancel that was surely not taken: %o', async (answer, isAsking) => {
  const { update } = showOrders();
  invokeCtp.mockResolvedValue(answer);
  fireEvent.click(button('撤销委托 101'));
  await act(async () => fireEvent.click(button('确定撤单')));
  expect(invokeCtp).toHaveBeenCalledOnce();
  expect(screen.queryByRole('dialog') !== null).toBe(isAsking);
  told.mockClear();
  update();
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(told.mock.calls.flat()).toEqual(isAsking ? ['未发送撤单'] : []);
});

it('tells the lines apart when one takes the place of another', () => {
  const higher = { ...order, orderId: '102', price: 3620 };
  showOrders().update(order, higher);
  expect(screen.getAllByTitle(/@/)).toHaveLength(1);
  act(() => view.scale.publish(readPriceScale(stillChart(3720))));
  expect(screen.getByTitle(/@ 3620$/)).toBeTruthy();
  act(() => view.scale.publish(readPriceScale(STILL_CHART)));
  expect(screen.getByTitle(/@ 3500$/)).toBeTruthy();
});

it('lists the orders of a label that is double-clicked', () => {
  showOrders();
  for (const detail of [1, 2]) fireEvent.click(label(), { detail });
  expect(button('撤单')).toBeTruthy();
});
