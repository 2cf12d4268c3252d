import { isTradeTime } from '@/shared-core/calendar/trade-time';
import { MINUTE_MS, minuteOfDay } from '@/shared-core/clock';
import { parseInstrumentId } from '@/shared-core/instruments/instrument-id';

const NIGHT_START = 21 * 60;
const DAY_MINUTES = 24 * 60;
const USUAL_NIGHT = 120;

/** Minutes that the night of these products lasts; none on the financial futures exchange. */
const NIGHTS: ReadonlyMap<string, number> = new Map(
  (
    [
      [0, 'IF IC IM IH IO MO HO TS TF T TL'],
      [240, 'CU BC AL AO AD ZN PB NI SN SS'],
      [330, 'AU AG SC'],
    ] as const
  ).flatMap(([minutes, products]) => products.split(' ').map((product) => [product, minutes] as const)),
);

/** For questions before an order gives way to a new one. */
export const MAY_BE_CLOSED = '当前可能不在交易时段，撤单后新委托可能被拒绝';

/** By the clock alone, which knows no holidays. A session's last minute doesn't count: it may have ended already. */
export function isProductTrading(instrumentId: string, now = Date.now()): boolean {
  const night = NIGHTS.get(parseInstrumentId(instrumentId).product.toUpperCase()) ?? USUAL_NIGHT;
  return [now, now + MINUTE_MS].every((at) => {
    const minutesIntoNight = (minuteOfDay(at) - NIGHT_START + DAY_MINUTES) % DAY_MINUTES;
    return isTradeTime({
      now: at,
      market: night === 0 ? 'cffex' : 'commodity',
      hasNightTrading: minutesIntoNight < night,
    });
  });
}
