import { GREEK_THEO_INDEX, readGreek } from './greek-series';
import {
  attributePosition,
  EMPTY_COMPONENT,
  type PositionAttribution,
  type ProfitComponents,
  type StrategyPosition,
} from './position-attribution';
import { toHolidayKeys } from './trading-time';

/** Money, all positions together. */
export interface ProfitDataPoint extends ProfitComponents {
  time: string;
}

export interface InstrumentAttributionRow {
  /** The leg's instrument code. */
  key: string;
  latestPrice: number;
  profit: number;
}

export interface PortfolioAttributionContext {
  positionsByTrade: Map<string, StrategyPosition[]>;
  attribByPosition: Map<StrategyPosition, PositionAttribution>;
  /** When each option's greeks begin; null when they never do. */
  optionFirstValidTime: Map<StrategyPosition, string | null>;
  allDates: string[];
}

export function buildPortfolioAttributionContext(
  positions: readonly StrategyPosition[],
  holidays: readonly string[] = [],
): PortfolioAttributionContext {
  const holidayKeys = toHolidayKeys(holidays);
  const context: PortfolioAttributionContext = {
    positionsByTrade: new Map(),
    attribByPosition: new Map(),
    optionFirstValidTime: new Map(),
    allDates: [],
  };
  const dates = new Set<string>();
  for (const position of positions) {
    const trade = context.positionsByTrade.get(position.code);
    if (trade) trade.push(position);
    else context.positionsByTrade.set(position.code, [position]);

    const attribution = attributePosition(position, holidayKeys);
    context.attribByPosition.set(position, attribution);
    if (position.instrumentType === 'option') {
      const first = attribution.byTime.keys().next().value ?? null;
      context.optionFirstValidTime.set(position, first);
      for (const row of position.greekSeries ?? []) {
        const isBeforeStart = first !== null && row[0] < first;
        if (isBeforeStart || readGreek(row, GREEK_THEO_INDEX) !== null) dates.add(row[0]);
      }
    } else {
      for (const [time] of position.priceSeries) dates.add(time);
    }
  }
  context.allDates = [...dates].sort();
  return context;
}

interface PositionPoint {
  position: StrategyPosition;
  point: ProfitComponents;
  /** Contracts times multiplier. */
  units: number;
}

/**
 * The points of a trade's positions at a time, or none when one is missing: a trade is shown whole or as it last
 * was. An option whose series has not begun yet is passed over.
 */
function collectTradePoints(
  context: PortfolioAttributionContext,
  positions: readonly StrategyPosition[],
  time: string,
): PositionPoint[] | undefined {
  const points: PositionPoint[] = [];
  for (const position of positions) {
    const point = context.attribByPosition.get(position)?.byTime.get(time);
    if (!point) {
      const first = context.optionFirstValidTime.get(position);
      if (first && time < first) continue;
      return undefined;
    }
    if (!Number.isFinite(point.totalProfit)) return undefined;
    points.push({ position, point, units: position.quantity * (position.item.multiplier ?? 1) });
  }
  return points;
}

/** Walks the times with each trade's latest whole result of `summarize`. */
function* walkTrades<T>(
  context: PortfolioAttributionContext,
  summarize: (points: PositionPoint[]) => T,
): Generator<{ time: string; trades: T[] }> {
  const latest = new Map<string, T>();
  for (const time of context.allDates) {
    const trades: T[] = [];
    for (const [code, positions] of context.positionsByTrade) {
      const points = collectTradePoints(context, positions, time);
      if (points) latest.set(code, summarize(points));
      const current = latest.get(code);
      if (current !== undefined) trades.push(current);
    }
    yield { time, trades };
  }
}

/** The profit of all positions and its parts over time; nothing while no trade was ever whole. */
export function computePortfolioAttribution(
  positions: readonly StrategyPosition[],
  holidays: readonly string[] = [],
): ProfitDataPoint[] {
  const context = buildPortfolioAttributionContext(positions, holidays);
  const sumPoints = (points: PositionPoint[]) =>
    points.reduce((sum, { point, units }) => addComponents(sum, point, units), EMPTY_COMPONENT);
  const steps = [...walkTrades(context, sumPoints)];
  if (!steps.at(-1)?.trades.length) return [];
  return steps.map(({ time, trades }) => ({
    time,
    ...trades.reduce((sum, trade) => addComponents(sum, trade, 1), EMPTY_COMPONENT),
  }));
}

function addComponents(sum: ProfitComponents, added: ProfitComponents, factor: number): ProfitComponents {
  return {
    totalProfit: sum.totalProfit + added.totalProfit * factor,
    deltaProfit: sum.deltaProfit + added.deltaProfit * factor,
    gammaProfit: sum.gammaProfit + added.gammaProfit * factor,
    vegaProfit: sum.vegaProfit + added.vegaProfit * factor,
    thetaProfit: sum.thetaProfit + added.thetaProfit * factor,
    residualProfit: sum.residualProfit + added.residualProfit * factor,
  };
}

/** Latest price and profit of each instrument. */
export function computeLatestInstrumentAttributionRows(
  positions: readonly StrategyPosition[],
  holidays: readonly string[] = [],
): InstrumentAttributionRow[] {
  const context = buildPortfolioAttributionContext(positions, holidays);
  let rows: InstrumentAttributionRow[] = [];
  for (const { trades } of walkTrades(context, toRows)) rows = mergeRows(trades.flat());
  return rows;
}

function toRows(points: PositionPoint[]): InstrumentAttributionRow[] {
  return mergeRows(
    points.flatMap(({ position: { item }, point, units }) => {
      const latestPrice = point.totalProfit + (item.basis ?? 0);
      return item.instr ? [{ key: item.instr, latestPrice, profit: point.totalProfit * units }] : [];
    }),
  );
}

/** Profits of one instrument add up; its latest price is the last one told. */
function mergeRows(rows: readonly InstrumentAttributionRow[]): InstrumentAttributionRow[] {
  const merged = new Map<string, InstrumentAttributionRow>();
  for (const row of rows) {
    merged.set(row.key, { ...row, profit: (merged.get(row.key)?.profit ?? 0) + row.profit });
  }
  return [...merged.values()];
}
