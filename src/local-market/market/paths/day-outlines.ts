import type { DayNumber } from '../calendar/trading-days';
import { findProduct, type Product } from '../catalogue/products';
import { hashOf, type Key, normalAt, uniformAt } from '../random-stream';
import { calendarDaysBefore } from './factor-path';
import { type ProductPaths, sumOfFactors } from './product-paths';

/**
 * The course of a trading day in a few strokes. Days and minutes are both drawn from it, so that a day's high and
 * low are known without its minutes, and the minutes lead there by themselves.
 */
export interface DayOutline {
  /** Share of the day's move that has happened when it opens. */
  gapShare: number;
  /** How the open strays from that share, as a fraction. */
  gap: number;
  /** Size of the move between open and close, as a fraction. */
  volatility: number;
  /** Distance from the straight way between open and close after each stretch; 0 at both ends. */
  nodes: readonly number[];
}

/** Stretches in which equally much happens. */
export const STRETCHES = 16;

export class DayOutlines {
  readonly #seed: Key;
  readonly #paths: ProductPaths;

  constructor(seed: Key, paths: ProductPaths) {
    this.#seed = seed;
    this.#paths = paths;
  }

  of(product: Product, day: DayNumber): DayOutline {
    const source = findProduct(product.source) ?? product;
    const { factors, dailyVolatility } = this.#paths.of(source);
    const hashes = factors.map(({ name }) => hashOf(this.#seed, 'outline', name, day));
    const draw = (index: number) => sumOfFactors(factors, (i) => normalAt(hashes[i]!, index));

    const gapShare = shareOfGap(source, day);
    const volatility = dailyVolatility[day]! * Math.sqrt(1 - gapShare);
    const nodes = [0];
    for (let i = 1; i <= STRETCHES; i++)
      nodes.push(nodes[i - 1]! + draw(i) * volatility * Math.sqrt(1 / STRETCHES));
    const leftOver = nodes[STRETCHES]!;
    return {
      gapShare,
      gap: dailyVolatility[day]! * Math.sqrt(gapShare * (1 - gapShare)) * draw(0),
      volatility,
      nodes: nodes.map((value, i) => value - (leftOver * i) / STRETCHES),
    };
  }

  /** How far a way with these stations reaches up (1) or down (-1), as a logarithm from the open. */
  reachOf(product: Product, day: DayNumber, outline: DayOutline, way: number, direction: 1 | -1): number {
    const hash = hashOf(this.#seed, 'reach', product.source, day) + direction;
    const variance = outline.volatility ** 2 / STRETCHES;
    let reach = 0;
    let from = 0;
    for (let i = 1; i <= STRETCHES; i++) {
      const to = direction * (outline.nodes[i]! + (way * i) / STRETCHES);
      // The highest point of a random path between two known ones.
      const spread = (to - from) ** 2 - 2 * variance * Math.log(1 - uniformAt(hash, i));
      reach = Math.max(reach, (from + to + Math.sqrt(spread)) / 2);
      from = to;
    }
    return reach;
  }
}

/** More happens between close and open the longer the market is closed. */
function shareOfGap({ sessions }: Product, day: DayNumber): number {
  const closedDays = calendarDaysBefore(day) - 1;
  return Math.min(0.6, (sessions.startsWith('night') ? 0.07 : 0.2) * (1 + 0.3 * closedDays));
}
