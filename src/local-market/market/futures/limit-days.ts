import type { DayNumber } from '../calendar/trading-days';
import { findProduct } from '../catalogue/products';
import { isListed, type Underlying, underlyingsOf } from './contracts';
import type { DailyCloses } from './daily-closes';
import { activityOf } from './open-interest';

/** 1 for a contract that ends the day at its upper price limit, -1 at its lower one. */
export type LimitSide = 1 | -1 | 0;

/** Lively products. On most days one of their months runs into its upper limit, and one into its lower one. */
const PRODUCTS = ['JM', 'FG', 'PS', 'LC', 'AO', 'SC', 'BR', 'LH', 'AP', 'AG'];
/** A smaller move is no limit that an exchange would set. */
const SMALLEST_MOVE = 0.01;

interface Ends {
  upper: string | undefined;
  lower: string | undefined;
}

/** Months with options. */
const isMain = ({ product, exp }: Underlying) => product.months.main.includes(Number(exp.slice(4)));

/** The contracts that end a day where the exchange allows no further move: those that moved most but for the busiest. */
export class LimitDays {
  readonly #closesOf: (underlying: Underlying) => DailyCloses;
  readonly #days = new Map<DayNumber, Ends>();

  constructor(closesOf: (underlying: Underlying) => DailyCloses) {
    this.#closesOf = closesOf;
  }

  sideOf({ id, product }: Underlying, day: DayNumber): LimitSide {
    if (!PRODUCTS.includes(product.code)) return 0;
    let ends = this.#days.get(day);
    if (!ends) {
      ends = this.#find(day);
      this.#days.set(day, ends);
    }
    return id === ends.upper ? 1 : id === ends.lower ? -1 : 0;
  }

  #find(day: DayNumber): Ends {
    const moves = PRODUCTS.flatMap((code) => {
      const product = findProduct(code);
      const listed = product ? underlyingsOf(product).filter((month) => isListed(month, day)) : [];
      const busiest = Math.max(...listed.map((month) => activityOf(month, day)));
      return listed
        .filter((month) => activityOf(month, day) < busiest && isMain(month))
        .map((month) => {
          const closes = this.#closesOf(month);
          return { id: month.id, move: closes.at(day) / closes.at(day - 1) - 1 };
        });
    }).sort((a, b) => a.move - b.move);
    const [first, last] = [moves[0], moves.at(-1)];
    return {
      upper: last && last.move > SMALLEST_MOVE ? last.id : undefined,
      lower: first && first.move < -SMALLEST_MOVE ? first.id : undefined,
    };
  }
}
