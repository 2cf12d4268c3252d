import { DAY_COUNT, type DayNumber, dateOfDay } from '../calendar/trading-days';
import { type Key, RandomStream } from '../random-stream';

/**
 * A random path of daily levels that wanders around 0, in units of one ordinary day's move, and the size of a
 * day's moves beside it. Quiet and lively times come in spells.
 */
export interface FactorPath {
  level: Float64Array;
  /** 1 on an ordinary day; known for one day more, since each day's shock tells the next one's. */
  volatility: Float64Array;
}

/** How fast levels come back: about half the distance in five months. */
const REVERSION = 1 / 140;
const VOLATILITY_MEMORY = 0.97;
const VOLATILITY_SPREAD = 0.32;
const TREND_MEMORY = 0.97;
const TREND_SIZE = 0.055;
/** What happens in the world while the market is closed. */
const CLOSED_DAY_VARIANCE = 0.08;

/** `leverage`: how much a rise (or, when negative, a fall) stirs the market up. */
export function createFactorPath(leverage: number, ...keys: readonly Key[]): FactorPath {
  const random = new RandomStream(...keys);
  const level = new Float64Array(DAY_COUNT);
  const volatility = new Float64Array(DAY_COUNT + 1);
  const innovation = VOLATILITY_SPREAD * Math.sqrt(1 - VOLATILITY_MEMORY ** 2);
  let position = random.normal() / Math.sqrt(2 * REVERSION);
  let stir = VOLATILITY_SPREAD * random.normal();
  let trend = TREND_SIZE * random.normal();
  volatility[0] = sizeOf(stir);
  for (let day = 0; day < DAY_COUNT; day++) {
    const size = volatility[day]!;
    const shock = random.shock();
    const closedDays = day === 0 ? 0 : calendarDaysBefore(day) - 1;
    const move = size * Math.sqrt(1 + CLOSED_DAY_VARIANCE * closedDays) * shock;
    trend = TREND_MEMORY * trend + TREND_SIZE * Math.sqrt(1 - TREND_MEMORY ** 2) * random.normal();
    position += move + trend - REVERSION * position;
    level[day] = position;
    const unrest = 0.6 * random.normal() + 0.5 * (shock * shock - 1) + leverage * shock;
    stir = Math.min(1.1, VOLATILITY_MEMORY * stir + innovation * unrest);
    volatility[day + 1] = sizeOf(stir);
  }
  return { level, volatility };
}

const sizeOf = (stir: number) => Math.exp(stir - VOLATILITY_SPREAD ** 2);

/** From the trading day before to this one: 1 in mid-week, 3 on an ordinary Monday. */
export function calendarDaysBefore(day: DayNumber): number {
  return day === 0 ? 1 : Math.round((dateOfDay(day) - dateOfDay(day - 1)) / 86_400_000);
}
