import { describe, expect, it } from 'vitest';
import type { Order } from '@/ctp-trading/records/order';
import { sampleOrder } from '@/ctp-trading/testing/sample-records';
import { ORDER_COLUMN_SETS, type OrdersView, readOrdersView } from './column-sets';
import { sortOrdersRows } from './sort-orders';

const { all, conditional, exec } = ORDER_COLUMN_SETS;

describe('the columns', () => {
  it('stand in their first order until the user changes it, the row actions at the end', () => {
    const others = all.items.map(({ id }) => id).filter((id) => id !== 'instrument');
    expect(all.getColumnOrder({})).toEqual(['instrument', ...others, 'actions']);
    expect(
      all.getColumnOrder({ columnOrder: all.getColumnOrder({}).filter((id) => id !== 'avgPrice') }),
    ).toEqual(all.getColumnOrder({}));
    expect(all.getHiddenColumnIds({ hiddenColumnIds: ['instrument', 'hedge'] })).toEqual(['hedge']);
  });

  it('are kept apart for the three tables of the widget', () => {
    const config = {
      columnSizing: { price: 90, actions: 50 },
      execColumnSizing: { volume: 80, execActions: 50 },
      conditionalHiddenColumnIds: [],
      execHiddenColumnIds: ['offset'],
    };
    expect([all, conditional, exec].map((set) => set.getColumnSizing(config))).toEqual([
      { price: 90 },
      {},
      { volume: 80 },
    ]);
    expect([conditional.getHiddenColumnIds({}), conditional.getHiddenColumnIds(config)]).toEqual([
      ['timeInForce'],
      [],
    ]);
    expect([all, exec].map((set) => set.getHiddenColumnIds(config))).toEqual([[], ['offset']]);
  });

  it('bring the status of a stop order to where it stands today', () => {
    const stored = ['instrument', 'type', 'trigger', 'price', 'orderSysId', 'status', 'statusMsg'];
    const order = conditional.getColumnOrder({ conditionalColumnOrder: stored });
    expect(order.slice(0, 4)).toEqual(['instrument', 'type', 'status', 'trigger']);
    const own = ['instrument', 'type', 'price', 'trigger', 'orderSysId', 'status', 'statusMsg'];
    const kept = conditional.getColumnOrder({ conditionalColumnOrder: own });
    expect(kept[kept.indexOf('orderSysId') + 1]).toBe('status');
  });

  it.each<[unknown, OrdersView]>([
    ['exec', 'exec'],
    ['conditional', 'conditional'],
    [undefined, 'all'],
    ['x', 'all'],
  ])('belong to the view %s', (tab, view) => {
    expect(readOrdersView({ tab })).toBe(view);
  });
});

describe('sorting', () => {
  const order = (orderId: string, fields: Partial<Order>) =>
    sampleOrder({ orderId, orderSysId: orderId, ...fields });
  const orders = [
    order('9', { price: 3500, orderTime: '21:10:00', status: 'FILLED', volume: 2 }),
    order('10', { price: 0, orderTime: '09:10:00', volume: 3 }),
    order('11', { price: 3500, orderTime: '14:10:00', volume: 1 }),
    order('12', { price: -15, instrumentId: 'SP m2605&m2609', orderTime: '00:30:00', volume: 3 }),
  ];
  const summaries = { p9: { 'SHFE|9|rb2610': { totalAmount: 7000, totalVolume: 2, averagePrice: 3500 } } };

  it.each<[string, boolean, string]>([
    ['actions', false, '11 10 12 9'],
    ['time', true, '11 10 12 9'],
    ['time', false, '9 12 10 11'],
    ['price', false, '12 11 9 10'],
    ['price', true, '10 11 9 12'],
    ['avgPrice', false, '9 11 10 12'],
    ['volume', false, '11 9 10 12'],
    ['orderSysId', false, '9 10 11 12'],
    ['status', false, '9 11 10 12'],
  ])('by %s, descending: %s', (id, desc, expected) => {
    const rows = sortOrdersRows(orders, [{ id, desc }], summaries);
    expect(rows.map(({ orderId }) => orderId).join(' ')).toBe(expected);
  });
});
