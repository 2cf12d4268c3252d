import type { DayNumber } from '../calendar/trading-days';
import type { Product } from '../catalogue/products';
import { TRADING_DAYS_A_YEAR } from '../paths/product-paths';
import { hashOf, type Key, normalAt, RandomStream } from '../random-stream';
import { LEAD_DAYS, type Underlying, underlyingsOf } from './contracts';

/** How far contracts go apart from the other months, as a fraction, and how long they remember it. */
interface OwnWay {
  size: number;
  memory: number;
}

const isFinancial = ({ sector }: Product) => sector.code === 'EQ' || sector.code === 'BD';

/** Months of what can be stored hardly differ. A harvest, or a season's freight, has a price of its own. */
function ownWayOf(product: Product): OwnWay {
  const { months, sector, ownShare } = product;
  const volatility = product.volatility / 100;
  if (isFinancial(product)) return { size: volatility / 250, memory: 0.7 };
  const hasSeasons =
    sector.code === 'AG' || sector.code === 'SP' || months.main.length < months.listed.length;
  return { size: volatility * (hasSeasons ? 0.03 + 0.2 * ownShare ** 2 : 0.006), memory: 0.983 };
}

/** The share of an ordinary day's move that is the contract's alone. */
export function ownMoveShare(product: Product): number {
  const { size, memory } = ownWayOf(product);
  return (size * Math.sqrt(1 - memory ** 2) * Math.sqrt(TRADING_DAYS_A_YEAR)) / (product.volatility / 100);
}

/** Crops and freight make some delivery months dearer than others, year after year. */
function seasonalPremium(seed: Key, product: Product, month: number): number {
  const { group, sector, ownShare } = product;
  if (isFinancial(product)) return 0;
  const isSeasonal = group === '农产品' || group === '航运';
  const size = isSeasonal ? 0.05 * ownShare ** 2 : sector.code === 'AG' ? 0.006 : 0.0008;
  return size * normalAt(hashOf(seed, 'season', product.code), month);
}

const QUARTERS = [3, 6, 9, 12];

/** The months that go ways of their own; the ones in between stand between them. */
function leadingMonths(product: Product): readonly number[] {
  const { main } = product.months;
  return main.length === 12 && !isFinancial(product) ? QUARTERS : main;
}

/** How each delivery month strays from its product's curve. */
export class OwnWays {
  readonly #seed: Key;
  readonly #paths = new Map<string, Float32Array>();

  constructor(seed: Key) {
    this.#seed = seed;
  }

  /** By day, as a fraction of the price. */
  of(underlying: Underlying): (day: DayNumber) => number {
    const { product, exp } = underlying;
    const leaders = underlyingsOf(product).filter(
      (other) => product.isFund || leadingMonths(product).includes(Number(other.exp.slice(4))),
    );
    const next = leaders.findIndex((other) => other.exp >= exp);
    const after = leaders[next] ?? leaders.at(-1) ?? underlying;
    if (after.exp === exp) return (day) => this.#at(after, day);
    const before = leaders[next - 1] ?? after;
    const part = before === after ? 0 : monthsBetween(before.exp, exp) / monthsBetween(before.exp, after.exp);
    return (day) => (1 - part) * this.#at(before, day) + part * this.#at(after, day);
  }

  #at(leader: Underlying, day: DayNumber): number {
    let path = this.#paths.get(leader.id);
    if (!path) {
      path = this.#create(leader);
      this.#paths.set(leader.id, path);
    }
    const index = day - leader.firstDay + LEAD_DAYS;
    return path[Math.min(path.length - 1, Math.max(0, index))]!;
  }

  #create({ id, product, exp, firstDay, lastDay }: Underlying): Float32Array {
    const { size, memory } = ownWayOf(product);
    const premium = seasonalPremium(this.#seed, product, Number(exp.slice(4)));
    const random = new RandomStream(this.#seed, 'own', id);
    let own = size * random.normal();
    return new Float32Array(lastDay - firstDay + LEAD_DAYS + 1).map(() => {
      own = memory * own + size * Math.sqrt(1 - memory ** 2) * random.normal();
      return premium + own;
    });
  }
}

const monthsBetween = (from: string, to: string) =>
  12 * (Number(to.slice(0, 4)) - Number(from.slice(0, 4))) + Number(to.slice(4)) - Number(from.slice(4));
