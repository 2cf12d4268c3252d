import { MINUTE_MS, timeOfDay } from '@/shared-core/clock';
import { type DaySessions, type SessionSegment, sessionsOf } from '../calendar/sessions';
import type { DayNumber } from '../calendar/trading-days';
import { findProduct, type Product } from '../catalogue/products';
import { type Key, RandomStream } from '../random-stream';
import { keepRecent } from '../recent';
import { type DayOutlines, STRETCHES } from './day-outlines';
import { type ProductPaths, sumOfFactors } from './product-paths';

/**
 * How a product's price strays, within a trading day, from the straight way between its open and its close. Both
 * ends are 0, so that the day always arrives at its close.
 */
export interface IntradayShape {
  sessions: DaySessions;
  /** Logarithmic distance from the straight way, at the start and the end of every minute. */
  open: Float32Array;
  close: Float32Array;
  /** How much of the way is done, at the start and the end of every minute. */
  openShare: Float32Array;
  closeShare: Float32Array;
  /** The size of each minute's move, as a fraction. */
  size: Float32Array;
}

const MINUTES_A_DAY = 1440;
const NIGHT_OPEN = 21 * 60;
const MORNING_OPEN = 9 * 60;

/** Minutes of a trading day counted from 21:00 of the evening before. */
const slotOf = (minuteOfDay: number) => (minuteOfDay - NIGHT_OPEN + MINUTES_A_DAY) % MINUTES_A_DAY;

const minuteOfStart = (segment: SessionSegment) => timeOfDay(segment.start) / MINUTE_MS;
const lengthOf = (segment: SessionSegment) => (segment.end - segment.start) / MINUTE_MS;

/** How lively a minute is: most at the opens, least at noon and deep in the night. */
function livelinessAt(segment: SessionSegment, offset: number): number {
  const start = minuteOfStart(segment);
  const slot = slotOf(start) + offset;
  const isMainOpen = segment.firstMinute === 0 || start === MORNING_OPEN;
  const opening = (isMainOpen ? 2.6 : 0.6) * Math.exp(-offset / (isMainOpen ? 14 : 8));
  if (slot < 6 * 60) {
    const lateness = Math.min(1, Math.max(0, slot - 100) / 120);
    // American figures come out at half past nine.
    const figures = slot >= 30 && slot < 45 ? 0.7 : 0;
    return 0.95 * (1 - 0.72 * lateness) + opening + figures;
  }
  const minute = start + offset;
  const isNoon = minute >= 11 * 60 && minute < 13 * 60 + 30;
  const closing = minute >= 14 * 60 + 30 ? 0.9 * Math.exp((offset - lengthOf(segment)) / 12) : 0;
  return (isNoon ? 0.42 : 0.8) + opening + closing;
}

/** The jump over a break, measured in lively minutes. */
function gapBefore(segment: SessionSegment): number {
  if (segment.firstMinute === 0) return 0;
  const start = minuteOfStart(segment);
  if (start === MORNING_OPEN) return 55;
  return start >= 13 * 60 ? 7 : 2;
}

export class IntradayShapes {
  readonly #seed: Key;
  readonly #paths: ProductPaths;
  readonly #outlines: DayOutlines;
  readonly #noise = new Map<string, Float32Array>();
  readonly #shapes = new Map<string, IntradayShape>();

  constructor(seed: Key, paths: ProductPaths, outlines: DayOutlines) {
    this.#seed = seed;
    this.#paths = paths;
    this.#outlines = outlines;
  }

  of(product: Product, day: DayNumber): IntradayShape {
    const key = `${product.source}:${day}`;
    let shape = this.#shapes.get(key);
    if (!shape) {
      shape = this.#create(findProduct(product.source) ?? product, day);
      keepRecent(this.#shapes, key, shape, 600);
    }
    return shape;
  }

  /** What a factor does minute by minute of the day, with a jump now and then. */
  #noiseOf(factor: string, day: DayNumber): Float32Array {
    const key = `${factor}:${day}`;
    let noise = this.#noise.get(key);
    if (!noise) {
      const random = new RandomStream(this.#seed, 'minutes', factor, day);
      noise = new Float32Array(MINUTES_A_DAY);
      for (let slot = 0; slot < MINUTES_A_DAY; slot++) {
        noise[slot] = random.bell() * (random.uniform() < 0.03 ? 3 : 0.9);
      }
      keepRecent(this.#noise, key, noise, 300);
    }
    return noise;
  }

  #create(product: Product, day: DayNumber): IntradayShape {
    const sessions = sessionsOf(product.sessions, day);
    const { minutes, segments } = sessions;
    // Related products are lively at the same time.
    const spells = new RandomStream(this.#seed, 'spells', product.group, day);
    // One block of memory: making many small ones costs more than filling them.
    const block = new Float32Array(5 * minutes);
    const column = (index: number) => block.subarray(index * minutes, (index + 1) * minutes);
    const [open, close, openShare, closeShare, size] = [0, 1, 2, 3, 4].map(column) as [
      Float32Array,
      Float32Array,
      Float32Array,
      Float32Array,
      Float32Array,
    ];

    let liveliness = 0;
    let spell = 1;
    for (const segment of segments) {
      liveliness += gapBefore(segment);
      const length = lengthOf(segment);
      for (let offset = 0; offset < length; offset++) {
        if (offset % 15 === 0) spell = Math.exp(0.45 * spells.normal());
        const value = livelinessAt(segment, offset) * spell;
        size[segment.firstMinute + offset] = value;
        liveliness += value;
      }
    }

    const { volatility, nodes } = this.#outlines.of(product, day);
    const { factors } = this.#paths.of(product);
    const noises = factors.map(({ name }) => this.#noiseOf(name, day));
    const step = (slot: number, variance: number) =>
      volatility * Math.sqrt(variance) * sumOfFactors(factors, (i) => noises[i]![slot]!);
    let position = 0;
    let share = 0;
    for (const segment of segments) {
      const startSlot = slotOf(minuteOfStart(segment));
      const gap = gapBefore(segment) / liveliness;
      position += gap > 0 ? step((startSlot + MINUTES_A_DAY - 1) % MINUTES_A_DAY, gap) : 0;
      share += gap;
      const end = segment.firstMinute + lengthOf(segment);
      for (let minute = segment.firstMinute; minute < end; minute++) {
        open[minute] = position;
        openShare[minute] = share;
        const variance = size[minute]! / liveliness;
        position += step((startSlot + minute - segment.firstMinute) % MINUTES_A_DAY, variance);
        share += variance;
        close[minute] = position;
        closeShare[minute] = share;
        size[minute] = volatility * Math.sqrt(variance);
      }
    }
    // The random steps are led through the stations of the day's outline.
    const corrections = nodes.map((node, i) => node - positionAt(i / STRETCHES, close, closeShare));
    const correctionAt = (done: number) => {
      const stretch = Math.min(STRETCHES - 1, Math.floor(done * STRETCHES));
      const part = done * STRETCHES - stretch;
      return corrections[stretch]! * (1 - part) + corrections[stretch + 1]! * part;
    };
    for (let minute = 0; minute < minutes; minute++) {
      open[minute] = open[minute]! + correctionAt(openShare[minute]!);
      close[minute] = close[minute]! + correctionAt(closeShare[minute]!);
    }
    return { sessions, open, close, openShare, closeShare, size };
  }
}

/** Where the random steps stand when that share of the day is done. */
function positionAt(share: number, close: Float32Array, closeShare: Float32Array): number {
  if (share === 0) return 0;
  let [low, high] = [0, close.length - 1];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (closeShare[middle]! < share) low = middle + 1;
    else high = middle;
  }
  return close[low]!;
}
