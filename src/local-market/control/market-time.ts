import { SimulatedMarket } from '@/local-market/market/simulated-market';
import { type Environment, hasRealService } from '@/market-clock/setting';
import { addDays, dayCode, formatTime, HOUR_MS, parseDateTime, startOfDay } from '@/shared-core/clock';

/** "real", or the time at which the simulated market is to stand. */
export const MARKET_TIME_VARIABLE = 'QUORVANE_TARVIK_MARKET_TIME';

/** Every exchange is open then, and will be for a while. */
const BUSY_HOUR = 13.5;

export interface MarketTime {
  /** What the clocks of this run are moved by. */
  shiftMs: number;
  /** For the user to know; nothing while the clock tells the real time. */
  notice?: string;
}

const REAL_TIME: MarketTime = { shiftMs: 0 };

/** The broker's books are kept, and what lies ahead of the clock has not happened yet. */
const BEGINS_ANEW =
  'Each start begins there again: orders sent later than that are then gone, positions and money stay.';

function moveTo(time: number, now: number, reason: string, more = ''): MarketTime {
  return {
    shiftMs: time - now,
    notice: `${reason}: the simulated market runs from ${formatTime(time, 'YYYY-MM-DD HH:mm')} on (Shanghai time).${more && `\n${more}`}`,
  };
}

/** Whether a Chinese exchange trades then. */
export const isAnyExchangeOpen = (time: number, market = new SimulatedMarket()): boolean =>
  market.products.some((product) => !product.isOverseas && market.momentAt(time, product).isOpen);

/** The latest busy hour of a trading day that has passed. */
function lastBusyHour(market: SimulatedMarket, now: number): number {
  const product = market.products.find(({ isOverseas }) => !isOverseas)!;
  let time = startOfDay(now) + BUSY_HOUR * HOUR_MS;
  while (time > now || !market.sessionsOn(dayCode(time), product)) time = addDays(time, -1);
  return time;
}

/**
 * Where a run of the local set-up stands in time. A market that nobody trades in shows little: while the Chinese
 * exchanges are closed, it goes back to the last afternoon.
 */
export function chooseMarketTime(env: Environment, now = Date.now()): MarketTime {
  const wanted = env[MARKET_TIME_VARIABLE]?.trim();
  if (hasRealService(env)) {
    const notice = `${MARKET_TIME_VARIABLE} has no effect beside a real service.`;
    return wanted && wanted !== 'real' ? { ...REAL_TIME, notice } : REAL_TIME;
  }
  if (wanted === 'real') return REAL_TIME;
  if (wanted) {
    const time = parseDateTime(wanted);
    if (!Number.isFinite(time)) {
      throw new Error(`${MARKET_TIME_VARIABLE} is "real" or a time like 2026-12-31T14:30, not "${wanted}".`);
    }
    return moveTo(time, now, 'As asked');
  }
  const market = new SimulatedMarket();
  return isAnyExchangeOpen(now, market)
    ? REAL_TIME
    : moveTo(lastBusyHour(market, now), now, 'The exchanges are closed', BEGINS_ANEW);
}
