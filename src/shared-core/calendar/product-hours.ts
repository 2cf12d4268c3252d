import { parseSessionConfig } from './session-config';
import { TradingHours } from './trading-hours';

const COMMODITY_DAY = '0900-1015,1030-1130,1330-1500';
const USUAL = `2100-2300,${COMMODITY_DAY}`;

/** For whoever has no description of the product from the web service. */
const SESSIONS: ReadonlyMap<string, string> = new Map(
  (
    [
      ['0930-1130,1300-1500', 'IF IH IC IM IO HO MO'],
      ['0930-1130,1300-1515', 'TS TF T TL'],
      [COMMODITY_DAY, 'WR EC JD LH LG FB BB AP CJ PK RS UR SF SM WH PM RI LR JR SI LC PS PT PD'],
      [`2100-0100,${COMMODITY_DAY}`, 'CU BC AL AO AD ZN PB NI SN SS'],
      [`2100-0230,${COMMODITY_DAY}`, 'AU AG SC'],
    ] as const
  ).flatMap(([sessions, products]) => products.split(' ').map((product) => [product, sessions] as const)),
);

const known = new Map<string, TradingHours>();

/** The hours of a futures or options product, without holidays. */
export function getProductHours(product: string): TradingHours {
  const sessions = SESSIONS.get(product.toUpperCase()) ?? USUAL;
  const hours = known.get(sessions) ?? new TradingHours(parseSessionConfig(sessions), new Set());
  known.set(sessions, hours);
  return hours;
}
