import { StrategyDefinition as Kind } from '../definitions/catalog';

/** The strikes to choose from, and where the choice is centred. */
export interface StrikeChoice {
  /** Ascending. */
  strikes: readonly number[];
  /** Spacing of the strikes around the price. */
  interval: number;
  /** Price step of the underlying: what lies closer than half of it is the same. */
  priceStep: number;
  currentPrice: number;
  targetPrice: number;
}

const CONDORS: readonly Kind[] = [
  Kind.ironCondor,
  Kind.inverseIronCondor,
  Kind.longPutCondor,
  Kind.shortPutCondor,
  Kind.longCallCondor,
  Kind.shortCallCondor,
];
const IRON_BUTTERFLIES: readonly Kind[] = [Kind.ironButterfly, Kind.inverseIronButterfly];
const BUTTERFLIES: readonly Kind[] = [
  ...IRON_BUTTERFLIES,
  Kind.longPutButterfly,
  Kind.longCallButterfly,
  Kind.shortPutButterfly,
  Kind.shortCallButterfly,
];
/** They gain by a move away from the present price, all others by an end at the target. */
const AROUND_THE_PRICE: readonly Kind[] = [
  Kind.inverseIronCondor,
  Kind.shortPutCondor,
  Kind.shortCallCondor,
  Kind.inverseIronButterfly,
  Kind.shortPutButterfly,
  Kind.shortCallButterfly,
  Kind.strangle,
];

/** The strike combinations to try for a definition; each strike goes to the template's option leg at its place. */
export function getPermutations(definition: Kind, optionCount: number, choice: StrikeChoice): number[][] {
  if (choice.strikes.length === 0) return [];
  const grid = new StrikeGrid(choice, AROUND_THE_PRICE.includes(definition));
  return dropRepeated(permute(definition, optionCount, choice, grid));
}

function permute(definition: Kind, optionCount: number, choice: StrikeChoice, grid: StrikeGrid): number[][] {
  if (CONDORS.includes(definition)) return permuteCondors(grid, choice.interval);
  if (BUTTERFLIES.includes(definition)) {
    const body = IRON_BUTTERFLIES.includes(definition) ? [grid.center, grid.center] : [grid.center];
    return grid.getWings().map(([low, high]) => [low, ...body, high]);
  }
  switch (definition) {
    case Kind.strangle:
    case Kind.shortStrangle:
      return grid.getWings();
    case Kind.straddle:
    case Kind.shortStraddle:
      return permuteStraddles(definition, choice, grid);
    case Kind.brokenWingCalls:
      return permuteBrokenWings(grid, -1);
    case Kind.brokenWingPuts:
      return permuteBrokenWings(grid, 1).map((strikes) => strikes.reverse());
  }
  if (optionCount === 1) return permuteSingleLeg(definition, choice);
  if (optionCount === 2) return permuteTwoLegs(definition, choice);
  throw new Error(`Strategy ${definition.name} not supported in optimizer`);
}

/** Every inner pair of strikes with every outer one. */
function permuteCondors(grid: StrikeGrid, interval: number): number[][] {
  const gap = Math.min(1, interval);
  return grid.getDistances(interval).flatMap((inner) =>
    grid.getDistances(inner + gap).flatMap((outer) => {
      const [near, far] = [grid.getPair(inner), grid.getPair(outer)];
      return near && far && far[0] < near[0] ? [[far[0], near[0], near[1], far[1]]] : [];
    }),
  );
}

function permuteStraddles(definition: Kind, choice: StrikeChoice, grid: StrikeGrid): number[][] {
  const atPrice = grid.findClosest(choice.currentPrice);
  const atTarget = definition === Kind.shortStraddle ? grid.findClosest(choice.targetPrice) : atPrice;
  return [...new Set([atPrice, atTarget])].map((strike) => [strike, strike]);
}

/** One wing three times as wide as the other; a far one beyond the strikes falls on the last of them. */
function permuteBrokenWings(grid: StrikeGrid, direction: 1 | -1): number[][] {
  return grid
    .getDistances()
    .map((width) => [
      grid.findClosest(grid.center + width * direction),
      grid.center,
      grid.findClosest(grid.center - 3 * width * direction),
    ]);
}

function permuteSingleLeg(definition: Kind, { strikes, currentPrice }: StrikeChoice): number[][] {
  const isAbove = definition === Kind.shortCall || definition === Kind.coveredCall;
  const isBelow = definition === Kind.shortPut || definition === Kind.cashSecuredPut;
  return strikes
    .filter((strike) => !(isAbove && strike < currentPrice) && !(isBelow && strike > currentPrice))
    .map((strike) => [strike]);
}

function permuteTwoLegs(definition: Kind, { strikes, targetPrice }: StrikeChoice): number[][] {
  return strikes.flatMap((lower, index) => {
    if (definition === Kind.putRatioBackspread && lower < targetPrice) return [];
    if (definition === Kind.callRatioBackspread && lower > targetPrice) return [];
    return strikes.slice(index + 1).map((upper) => [lower, upper]);
  });
}

function dropRepeated(permutations: number[][]): number[][] {
  return permutations.filter((strikes, index) => {
    const previous = permutations[index - 1];
    return !previous || strikes.some((strike, place) => strike !== previous[place]);
  });
}

/** The strikes on either side of a centre. */
class StrikeGrid {
  readonly center: number;
  readonly #strikes: readonly number[];
  readonly #interval: number;
  readonly #tolerance: number;
  readonly #closest = new Map<number, number>();

  constructor(choice: StrikeChoice, isAroundPrice: boolean) {
    this.#strikes = choice.strikes;
    this.#interval = choice.interval;
    this.#tolerance = choice.priceStep / 2;
    this.center = this.findClosest(isAroundPrice ? choice.currentPrice : choice.targetPrice);
  }

  /** Of two equally near strikes the lower one. */
  findClosest(price: number): number {
    const known = this.#closest.get(price);
    if (known !== undefined) return known;
    const closest = this.#strikes.reduce((nearest, strike) =>
      Math.abs(strike - price) < Math.abs(nearest - price) ? strike : nearest,
    );
    this.#closest.set(price, closest);
    return closest;
  }

  /** Distances from the centre that lie within the strikes on both sides. */
  getDistances(first = this.#interval): number[] {
    const room = Math.min(this.center - this.#strikes[0]!, this.#strikes.at(-1)! - this.center);
    const count = Math.floor((room + this.#tolerance - first) / this.#interval) + 1;
    return Array.from({ length: Math.max(0, count) }, (_, index) => first + index * this.#interval);
  }

  /** The strikes at that distance below and above, if both lie equally far from the centre. */
  getPair(distance: number): [number, number] | undefined {
    const low = this.findClosest(this.center - distance);
    const high = this.findClosest(this.center + distance);
    const difference = high - this.center - (this.center - low);
    return Math.abs(difference) < this.#tolerance ? [low, high] : undefined;
  }

  getWings(): [number, number][] {
    return this.getDistances().flatMap((distance) => {
      const pair = this.getPair(distance);
      return pair ? [pair] : [];
    });
  }
}
