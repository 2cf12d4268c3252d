// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { createRef } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Order } from '@/ctp-trading/records/order';
import { sampleOrder } from '@/ctp-trading/testing/sample-records';
import { createValueSource } from '../../../../shared/candles/values/value-source';
import { CtpTradingContext } from '../../../../shared/trading/provider/trading-context';
import { createTradingCore } from '../../../../shared/trading/provider/trading-core';
import { type PriceScale, readPriceScale } from '../price-scale';
import { allowCaptures, MOUSE, mouseAt, STILL_CHART, stillChart } from '../testing/still-chart';
import type { TradeView } from '../use-trade-view';
import { ChartOpenOrdersOverlay, type OrderDesk } from './ChartOpenOrdersOverlay';
import { buildChartOpenOrderGroups } from './order-groups';

const view = {
  scale: createValueSource<PriceScale | null>(readPriceScale(STILL_CHART)),
  position: createValueSource(null),
} as unknown as TradeView;

const onReprice = vi.fn<OrderDesk['onReprice']>();
const onCancel = vi.fn<OrderDesk['onCancel']>();
const onOrderGone = vi.fn<OrderDesk['onOrderGone']>();
const order = sampleOrder();
const core = createTradingCore();
core.store.applyStatePatch({ isLoggedIn: true, wsStatus: 'connected' });
core.sessionRuntime.sync(core.store.getState());

function showOrders() {
  const surface = createRef<HTMLDivElement>();
  const draw = (orders: Order[]) => (
    <CtpTradingContext value={core}>
      <div ref={surface}>
        <ChartOpenOrdersOverlay
          chart={STILL_CHART}
          surface={surface}
          view={view}
          priceStep={1}
          desk={{
            onReprice,
            onCancel,
            onOrderGone,
            repricingOrderId: undefined,
            groups: buildChartOpenOrderGroups(orders, order.instrumentId),
          }}
        />
      </div>
    </CtpTradingContext>
  );
  const { rerender } = render(draw([order]));
  return (...orders: Order[]) => rerender(draw(orders));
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
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  for (const deed of [onReprice, onCancel, onOrderGone]) deed.mockReset();
});

it('sends the price that the label shows, for the order as it then is', async () => {
  const update = showOrders();
  dragTo(3487);
  expect(screen.getByText('3487')).toBeTruthy();
  drop();
  const traded = { ...order, volumeTraded: 2, status: 'PART_FILLED' } as const;
  update(traded);
  expect(screen.getByText('3500 → 3487')).toBeTruthy();
  expect(screen.getByText('3 手')).toBeTruthy();
  const confirm = button('确认改价');
  await act(async () => {
    fireEvent.click(confirm);
    fireEvent.click(confirm);
  });
  expect(onReprice.mock.calls).toEqual([[traded, 3487]]);
  expect(screen.queryByText('3487')).toBeNull();
});

it.each<[string, (update: ReturnType<typeof showOrders>) => void, boolean]>([
  ['the order ends', (update) => update(), true],
  ['Escape is pressed', () => fireEvent.keyDown(window, { key: 'Escape' }), false],
  ['the pointer is lost', () => fireEvent.pointerCancel(document, MOUSE), false],
  ['it leaves the candles', () => fireEvent.pointerMove(document, { ...MOUSE, clientY: 500 }), false],
  ['it comes back', () => fireEvent.pointerMove(document, { ...MOUSE, clientY: 200 }), false],
])('sends nothing when %s during a drag', (_name, happen, isGone) => {
  const update = showOrders();
  dragTo(3487);
  act(() => happen(update));
  drop();
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(onOrderGone.mock.calls).toEqual(isGone ? [[order, 'reprice']] : []);
});

it('goes on asking when a cancel was refused, and closes when the order has gone', async () => {
  const update = showOrders();
  onCancel.mockResolvedValue(false);
  fireEvent.click(button('撤销委托 101'));
  await act(async () => fireEvent.click(button('确定撤单')));
  expect(onCancel).toHaveBeenCalledOnce();
  expect(screen.getByRole('dialog')).toBeTruthy();
  update();
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(onOrderGone.mock.calls).toEqual([[order, 'cancel']]);
});

it('tells the lines apart when one takes the place of another', () => {
  const higher = { ...order, orderId: '102', price: 3620 };
  showOrders()(order, higher);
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
