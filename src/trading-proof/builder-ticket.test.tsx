// @vitest-environment happy-dom
import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { StrategyOrderAction } from '@/renderer/pages/strategy-builder/order/StrategyOrderAction';
import { endPageOrders } from '@/renderer/shared/order-tickets/ticket/page-orders';
import { EquityItem } from '@/strategy-core/strategy/equity-item';
import { Strategy } from '@/strategy-core/strategy/strategy';
import { createContext } from '@/strategy-core/test-market';
import { pass } from './fake-time';
import { type ShownDesk, showDesk } from './shown-desk';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
vi.mock('@/components/toast/toast', () => import('./told-notices'));
vi.mock('@/renderer/shared/products/product-runtime', () => ({ useProductProfiles: () => [] }));

const builder = vi.hoisted(() => ({ current: {} }));
vi.mock('@/renderer/pages/strategy-builder/session/builder-context', () => ({
  useStrategyBuilderContext: () => builder.current,
}));

const activeProfile = { productUnd: 'M', productAlias: '豆粕', exchange: 'DCE', availableExpirations: [] };

/** Lots of a future of another month than the page's. */
function build(lots = 10) {
  const context = createContext([{ symbol: 'M2701', exp: '261207', last: 3000 }]);
  return new Strategy(context, [new EquityItem(context.instruments.getEquity('M2701')!, lots)]).openItems;
}

let desk: ShownDesk;
/** Shows the builder with that month, or another page. */
let show: (month: string | undefined) => void;

function Window() {
  const [month, setMonth] = useState<string | undefined>('202705');
  show = (next) => act(() => setMonth(next));
  builder.current = { activeProfile, activeExpiration: month, strategyState: { openItems } };
  return month && <StrategyOrderAction />;
}
let openItems: ReturnType<typeof build>;

beforeEach(async () => {
  openItems = build();
  desk = await showDesk([], <Window />);
  desk.broker.stopMarket();
});
afterEach(() => {
  endPageOrders();
  return desk.close();
});

const open = async () => {
  fireEvent.click(screen.getByRole('button', { name: '策略下单' }));
  await pass(1000);
};
const price = () => screen.queryByLabelText<HTMLInputElement>('豆粕2701 委托价格');
const orders = () => desk.broker.readBook().account.orders;

it('waits as it was edited while another page is shown, and ends when its order has gone out', async () => {
  await open();
  // The leg's own month, not that of the page.
  screen.getByRole('dialog', { name: /202701/ });
  const typed = String(Number(price()!.value) - 5);
  fireEvent.focus(price()!);
  fireEvent.change(price()!, { target: { value: typed } });
  fireEvent.blur(price()!);
  show(undefined);
  await pass(1000);
  show('202705');
  await pass(1000);
  expect(price()?.value).toBe(typed);

  const before = orders().length;
  fireEvent.click(screen.getByRole('button', { name: /^提交/ }));
  show(undefined);
  await pass(1000);
  expect(orders().slice(before)).toMatchObject([
    { contractId: 'm2701', side: 'BUY', volume: 10, price: Number(typed) },
  ]);
  show('202705');
  expect(price()).toBeNull();
});

it('ends with its month, also when that was turned on another page', async () => {
  for (const turn of [['202701'], [undefined, '202701']]) {
    await open();
    expect(price()).not.toBeNull();
    for (const month of turn) show(month);
    expect(price()).toBeNull();
    show('202705');
    expect(price()).toBeNull();
  }
});

it('says so when its strategy has changed', async () => {
  const isTold = () => document.body.textContent?.includes('策略已更改');
  await open();
  const before = isTold();
  openItems = build(7);
  for (const month of [undefined, '202705']) show(month);
  expect([before, isTold()]).toEqual([false, true]);
});
