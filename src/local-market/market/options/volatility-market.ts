import { DAY_MS } from '@/shared-core/clock';
import { sessionsOf, startOfMinute } from '../calendar/sessions';
import type { DayNumber } from '../calendar/trading-days';
import type { IntradayShapes } from '../paths/intraday-shapes';
import type { ProductPaths } from '../paths/product-paths';
import { driftAt, hashOf, type Key } from '../random-stream';
import { fittedMinute } from './fits';
import type { OptionSeries } from './series';
import type { Smile } from './smile';

/** How fast an unusual volatility is expected to pass, a year. */
const CALMING = 6;
const MONTH = 30 / 365;

/** The share of today's unrest that lasts, on average, over a time to come. */
const lasting = (years: number) => (1 - Math.exp(-CALMING * years)) / (CALMING * years);

/** The volatilities that options ask for, by trading day and minute. */
export class VolatilityMarket {
  readonly #seed: Key;
  readonly #paths: ProductPaths;
  readonly #shapes: IntradayShapes;

  constructor(seed: Key, paths: ProductPaths, shapes: IntradayShapes) {
    this.#seed = seed;
    this.#paths = paths;
    this.#shapes = shapes;
  }

  /** Years from the start of a minute until the options end. All prices of the minute are made with it. */
  yearsLeft(series: OptionSeries, day: DayNumber, minute: number): number {
    const start = startOfMinute(sessionsOf(series.product.sessions, day), minute);
    return Math.max(0, series.expiry - start) / DAY_MS / 365;
  }

  /** The smile at the close of a day, for options with that much life left. */
  closing(series: OptionSeries, day: DayNumber, years: number): Smile {
    const path = this.#paths.of(series.product);
    return this.#smile(series, day, years, path.logVolatility[day]!, path.skew[day]!);
  }

  at(series: OptionSeries, day: DayNumber, shownMinute: number): Smile {
    const minute = fittedMinute(series, day, shownMinute);
    const path = this.#paths.of(series.product);
    const { close, closeShare, size } = this.#shapes.of(series.product, day);
    const done = closeShare[minute]!;
    const between = (values: Float64Array) => values[day - 1]! + (values[day]! - values[day - 1]!) * done;
    const hash = hashOf(this.#seed, 'smile', series.product.source, day);
    const passing = Math.sin(Math.PI * done);
    // Stocks grow nervous as they fall; other prices as they rise.
    const nerve = series.product.sector.code === 'EQ' ? -0.9 : 0.25;
    const stray =
      nerve * close[minute]! + 0.011 * driftAt(hash, minute, 25) + 0.004 * driftAt(hash + 1, minute, 3);
    const lean = 0.007 * driftAt(hash + 2, minute, 45) + 0.004 * driftAt(hash + 3, minute, 5);
    const isLast = minute === size.length - 1;
    return this.#smile(
      series,
      day,
      this.yearsLeft(series, day, minute),
      between(path.logVolatility) + (isLast ? 0 : passing * stray),
      between(path.skew) + (isLast ? 0 : passing * lean),
    );
  }

  #smile(series: OptionSeries, day: DayNumber, years: number, logVolatility: number, skew: number): Smile {
    const { product, terms } = series;
    const usual = Math.log(product.volatility / 100);
    const unrest = (logVolatility - usual) * (lasting(Math.max(years, 1 / 365)) / lasting(MONTH));
    const own = 0.012 * driftAt(hashOf(this.#seed, 'series', series.id), day, 5);
    return { atm: Math.exp(usual + unrest + own), skew, wings: terms.wings };
  }
}
