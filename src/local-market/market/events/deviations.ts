import { MINUTE_MS } from '@/shared-core/clock';
import { sessionsOf, startOfMinute } from '../calendar/sessions';
import type { DayNumber } from '../calendar/trading-days';
import type { OptionSeries, Right } from '../options/series';
import type { StrikeGrids } from '../options/strike-grids';
import { hashOf, type Key, RandomStream } from '../random-stream';
import { keepRecent } from '../recent';

type DeviationKind = 'single_leg_intrinsic' | 'vertical_spread' | 'butterfly_convexity';

interface DeviationLeg {
  right: Right;
  strike: number;
  /** The side of the quote at which the leg is dealt: the ask to buy, the bid to sell. */
  side: 'ask' | 'bid';
  quantity: number;
}

/** A few minutes in which quotes of a series contradict each other, so that the legs together yield money. */
export interface Deviation {
  id: string;
  series: OptionSeries;
  kind: DeviationKind;
  /** The instants between which it lasts. */
  from: number;
  to: number;
  /** The same as minutes of its trading day. */
  firstMinute: number;
  lastMinute: number;
  legs: readonly DeviationLeg[];
  /** The leg whose quote strays, and by how many ticks beyond the point where the deal pays. */
  strayLeg: DeviationLeg;
  ticks: number;
}

/** On this share of days a series has one. */
const FREQUENCY = 0.3;
const LONGEST = 90;

export class Deviations {
  readonly #seed: Key;
  readonly #grids: StrikeGrids;
  readonly #days = new Map<string, Deviation | null>();

  constructor(seed: Key, grids: StrikeGrids) {
    this.#seed = seed;
    this.#grids = grids;
  }

  /** The one of that trading day, if there is one. */
  of(series: OptionSeries, day: DayNumber): Deviation | null {
    const key = `${series.id}:${day}`;
    let deviation = this.#days.get(key);
    if (deviation === undefined) {
      deviation = this.#create(series, day);
      keepRecent(this.#days, key, deviation, 5000);
    }
    return deviation;
  }

  activeAt(series: OptionSeries, day: DayNumber, minute: number): Deviation | null {
    const deviation = this.of(series, day);
    return deviation && deviation.firstMinute <= minute && minute <= deviation.lastMinute ? deviation : null;
  }

  #create(series: OptionSeries, day: DayNumber): Deviation | null {
    const random = new RandomStream(this.#seed, 'deviation', series.id, day);
    const strikes = this.#grids.of(series, day);
    if (random.uniform() > FREQUENCY || strikes.length < 9) return null;
    const sessions = sessionsOf(series.product.sessions, day);
    const { minutes } = sessions;
    const firstMinute = Math.floor(random.uniform() * (minutes - 2));
    const lastMinute = Math.min(minutes - 1, firstMinute + Math.floor(LONGEST * random.uniform() ** 2));
    const right: Right = random.uniform() < 0.5 ? 'C' : 'P';
    const { kind, legs, strayLeg } = drawLegs(random.uniform(), right, strikes);
    return {
      id: hashOf(this.#seed, series.id, day).toString(36),
      series,
      kind,
      from: startOfMinute(sessions, firstMinute),
      to: startOfMinute(sessions, lastMinute) + MINUTE_MS,
      firstMinute,
      lastMinute,
      legs,
      strayLeg,
      ticks: 1 + Math.floor(3 * random.uniform()),
    };
  }
}

/** Far strikes stray most easily: few people watch them. */
function drawLegs(
  draw: number,
  right: Right,
  strikes: readonly number[],
): Pick<Deviation, 'kind' | 'legs' | 'strayLeg'> {
  const outward = right === 'C' ? strikes : [...strikes].reverse();
  const leg = (fromOutside: number, side: 'ask' | 'bid', quantity = 1): DeviationLeg => ({
    right,
    strike: outward[outward.length - 1 - fromOutside]!,
    side,
    quantity,
  });
  if (draw < 0.3) {
    const deep: DeviationLeg = { right, strike: outward[1]!, side: 'ask', quantity: 1 };
    return { kind: 'single_leg_intrinsic', legs: [deep], strayLeg: deep };
  }
  // Between strikes of unequal distance the middle one may well cost more than the two beside it.
  const [low, middle, high] = outward.slice(-4, -1) as [number, number, number];
  const isEven = Math.abs(high - middle - (middle - low)) < 1e-9;
  if (draw < 0.7 || !isEven) {
    const [near, far] = [leg(2, 'ask'), leg(1, 'bid')];
    return { kind: 'vertical_spread', legs: [near, far], strayLeg: far };
  }
  const body = leg(2, 'bid', 2);
  return { kind: 'butterfly_convexity', legs: [leg(3, 'ask'), body, leg(1, 'ask')], strayLeg: body };
}
