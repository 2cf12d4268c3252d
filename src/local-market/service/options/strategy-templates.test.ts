import { DateTime } from 'luxon';
import { afterEach, expect, it } from 'vitest';
import { DAY_MS, parseTime } from '@/shared-core/clock';
import { ClockContext } from '@/strategy-core/calendar/clock-context';
import { strategyRegistries } from '@/strategy-core/definitions/catalog';
import { VendorStrategyAdapter } from '@/strategy-core/session/vendor-strategy-adapter';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import { QuoteType } from '@/strategy-core/strategy/strategy-item';
import { SimulatedMarket } from '../../market/simulated-market';
import { marketDataObject } from './market-data-object';

const market = new SimulatedMarket();
let clock: ClockContext;
afterEach(() => clock.dispose());

/** Every template that can be picked, on the product's main month or on those given. */
function buildTemplates(code: string, time: string, exp?: string): Strategy[] {
  const at = parseTime(time)!;
  clock = new ClockContext(DateTime.fromMillis(at));
  const product = market.product(code)!;
  const data = marketDataObject({ market, at }, product, []);
  const month = exp ? market.seriesOf(product, exp)! : market.mainSeries(product, at)!;
  return strategyRegistries.map(([{ id }]) =>
    new VendorStrategyAdapter(id).initialize(month.underlying.id, data, (month.expiry - at) / DAY_MS),
  );
}

it.each(['M', 'CU', 'SR', 'IF'])("today's curve of %s begins at what the legs are worth", (code) => {
  for (const strategy of buildTemplates(code, '2026-04-01 14:08:23')) {
    const { underlying, earliestSeries, options, stats } = strategy;
    const value = strategy.getTheoreticalPrice(underlying!.quote.last, earliestSeries!.dte);
    const halfSpreads = options.map((item) => {
      const [open, close] = [QuoteType.ToOpen, QuoteType.ToClose].map((type) => item.getValueFrom(type));
      return Math.abs(open! - close!) / 2;
    });
    const spread = halfSpreads.reduce((sum, half) => sum + half, 0);
    expect(Math.abs(value - stats.currentValue)).toBeLessThanOrEqual(spread + 1e-6);
  }
});

it.each([
  ['FG', '202605', '2026-03-26'],
  ['AO', '202605', '2026-04-02'],
])('no template is free of risk while %s%s stands at its price limit', (code, exp, day) => {
  const strategies = buildTemplates(code, `${day} 14:20:41`, exp).filter(({ items }) => items.length > 0);
  const losses = strategies.map(({ stats }) => stats.maxLoss);
  expect(losses.filter((loss) => loss <= 0)).toEqual([]);
  expect(losses.filter(Number.isNaN).length).toBeGreaterThan(losses.length / 2);
  expect(losses.some((loss) => loss > 0)).toBe(true);
});
