import type { SpreadTier } from '@/http/spreads/spreads-contract';
import type { Product } from '../../../market/catalogue/products';
import type { Underlying } from '../../../market/futures/contracts';
import type { SimulatedMarket } from '../../../market/simulated-market';

/** One side of a spread: a product's future of one month. */
interface Leg {
  product: Product;
  month: number;
  /** 1 when it is delivered in the year after the first side. */
  yearOffset: 0 | 1;
}

/** A spread that returns every year, so that years can be compared. */
export interface SpreadFamily {
  id: string;
  label: string;
  first: Leg;
  second: Leg;
}

export interface CalendarFamily extends SpreadFamily {
  tier: SpreadTier;
}

const pad = (month: number) => String(month).padStart(2, '0');

function calendarFamily(product: Product, month: number, far: number, tier: SpreadTier): CalendarFamily {
  const label = `${pad(month)}-${pad(far)}`;
  return {
    id: `${product.code}:${label}`,
    label,
    first: { product, month, yearOffset: 0 },
    second: { product, month: far, yearOffset: far > month ? 0 : 1 },
    tier,
  };
}

/** How far apart two main months may be, and what people think of such spreads. */
const DISTANCES: readonly [distance: number, tier: SpreadTier][] = [
  [1, 'default_candidate'],
  [2, 'extended'],
  [3, 'insufficient_overlap'],
];

/**
 * A product's main months, each against the next ones where there are few; a minor month before the next main one, and
 * one that people once traded.
 */
export function calendarFamilies(product: Product): CalendarFamily[] {
  const { main, listed } = product.months;
  const distances = DISTANCES.slice(0, main.length === 12 ? 1 : main.length === 6 ? 3 : 2);
  const families = main.flatMap((month, i) =>
    distances
      .filter(([distance]) => distance < main.length)
      .map(([distance, tier]) => calendarFamily(product, month, main[(i + distance) % main.length]!, tier)),
  );
  const minor = listed.filter((month) => !main.includes(month));
  const [watched, former] = [minor[0], minor.at(-1)];
  if (watched === undefined || former === undefined || watched === former) return families;
  const after = main.find((month) => month > watched) ?? main[0]!;
  return [
    ...families,
    calendarFamily(product, watched, after, 'observe'),
    calendarFamily(product, former, main[0]!, 'historical_only'),
  ];
}

export interface ProductPair {
  id: string;
  a: Product;
  b: Product;
  description: string;
}

const PAIRS: readonly (readonly [a: string, b: string, description: string])[] = [
  ['HC', 'RB', '板材与建材的强弱，反映制造业与建筑业需求之差'],
  ['J', 'JM', '焦化环节的加工差'],
  ['SM', 'SF', '两种合金的相对强弱'],
  ['SA', 'FG', '原料纯碱与成品玻璃之差'],
  ['Y', 'P', '豆油与棕榈油的替代关系'],
  ['OI', 'Y', '菜油与豆油的替代关系'],
  ['M', 'RM', '两种蛋白粕的替代关系'],
  ['C', 'CS', '玉米与其加工品淀粉之差'],
  ['L', 'PP', '两种聚烯烃的相对强弱'],
  ['PX', 'TA', '聚酯上游的加工差'],
  ['LU', 'FU', '低硫与高硫燃料油之差'],
  ['RU', 'NR', '全乳胶与标准胶之差'],
  ['MA', 'UR', '两种煤化工产品的相对强弱'],
];

export function productPairs(market: SimulatedMarket): ProductPair[] {
  return PAIRS.flatMap(([first, second, description]) => {
    const [a, b] = [market.product(first), market.product(second)];
    return a && b ? [{ id: `${a.code}-${b.code}`, a, b, description }] : [];
  });
}

export interface PairFamily extends SpreadFamily {
  pair: ProductPair;
}

/** Both products in the same month, for every month that carries the trade of both. */
export function pairFamilies(pair: ProductPair): PairFamily[] {
  const { id, a, b } = pair;
  return a.months.main
    .filter((month) => b.months.main.includes(month))
    .map((month) => ({
      id: `${id}:${pad(month)}`,
      label: pad(month),
      first: { product: a, month, yearOffset: 0 },
      second: { product: b, month, yearOffset: 0 },
      pair,
    }));
}

/** The two contracts of a family in a year; nothing when the market's calendar does not hold them. */
export function contractsOf(
  market: SimulatedMarket,
  { first, second }: SpreadFamily,
  year: number,
): [Underlying, Underlying] | undefined {
  const [near, far] = [first, second].map(({ product, month, yearOffset }) =>
    market.underlying(product, `${year + yearOffset}${pad(month)}`),
  );
  return near && far ? [near, far] : undefined;
}
