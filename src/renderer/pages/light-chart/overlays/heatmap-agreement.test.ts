import { DateTime } from 'luxon';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { SimulatedMarket } from '@/local-market/market/simulated-market';
import { marketDataObject } from '@/local-market/service/options/market-data-object';
import { dayCode, parseDay, parseTime, utcMidnight } from '@/shared-core/clock';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { ClockContext } from '@/strategy-core/calendar/clock-context';
import { StrategyDefinition as Kind } from '@/strategy-core/definitions/catalog';
import type { ProfitCell } from '@/strategy-core/table/profit-table';
import { OrderTicketStrategySession } from '../../../shared/payoff/sessions/OrderTicketStrategySession';
import { createSessionStore } from '../../../shared/payoff/sessions/session-store';
import { BuilderStrategySession } from '../../strategy-builder/session/BuilderStrategySession';
import { columnAt, placeColumns } from './heatmap-columns';

const AT = parseTime('2026-03-18 10:35:00')!;
const market = new SimulatedMarket();
/** As large as the map, so that both have the same days and prices. */
const TABLE = { tableWidth: 1200, tableHeight: 600 };

let clock: ClockContext;
beforeAll(() => {
  clock = new ClockContext(DateTime.fromMillis(AT));
  vi.useFakeTimers({ toFake: ['Date'], now: AT });
});
afterAll(() => {
  clock.dispose();
  vi.useRealTimers();
});

it.each([
  ['M', 'ironCondor'],
  ['510050', 'straddle'],
] as const)('%s: every figure of the map is that of the builder’s table', (code, kind) => {
  const product = market.products.find((one) => one.code === code)!;
  const activeProfile = {
    productUnd: code,
    productOpt: product.optionCode,
    productAlias: product.name,
    availableExpirations: market.series(product, AT).map(({ exp, expDate }) => ({ exp, expDate })),
  } as ProductProfile;
  const activeExpiration = market.mainSeries(product, AT)!.exp;
  const marketDataDto = marketDataObject({ market, at: AT }, product, [])!;

  const builder = new BuilderStrategySession();
  builder.shared.setSurroundings({ activeProfile, ...TABLE });
  builder.sync({
    productProfile: activeProfile,
    activeExpiration,
    marketDataDto,
    definitionId: Kind[kind].id,
  });
  const ticket = new OrderTicketStrategySession(createSessionStore());
  ticket.shared.setSurroundings({ activeProfile, includeFullSeries: true });
  const optionLegs = builder.shared.helpers.getCurrentStrategy()!.options.map((leg, index) => ({
    id: String(index),
    symbol: '',
    strike: leg.strike,
    optionType: leg.isCall ? ('C' as const) : ('P' as const),
    expiration: activeExpiration,
    orderSide: leg.quantity > 0 ? ('buy' as const) : ('sell' as const),
    quantity: Math.abs(leg.quantity),
    price: leg.basis,
  }));
  ticket.sync({ optionLegs, activeProfile, activeExpiration, marketDataDto });
  const { fullTimeSeries } = ticket.shared.store.getState().computed;
  const dayOf = (time: number) => utcMidnight(parseDay(dayCode(time))!);

  const { columns, rows } = builder.shared.store.getState().computed.tableData!;
  const times = columns.flatMap(({ key }) => (Number(key) > 0 ? [Number(key)] : []));
  const lastOfDays = times.filter((time, index) => dayOf(time) !== dayOf(times[index + 1] ?? 0));
  const map = placeColumns(fullTimeSeries!, lastOfDays.map(dayOf));
  expect(map).toHaveLength(lastOfDays.length);
  for (const time of lastOfDays) {
    const cells = new Map(columnAt(map, dayOf(time))!.levels.map(({ price, cell }) => [price, cell]));
    for (const row of rows) {
      const { value, percent } = row[String(time)] as ProfitCell;
      expect(cells.get(row.price)).toEqual({
        value: expect.closeTo(value, 6),
        percent: expect.closeTo(percent, 6),
      });
    }
  }
});
