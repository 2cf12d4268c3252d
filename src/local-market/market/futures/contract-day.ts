import type { DaySessions } from '../calendar/sessions';
import type { IntradayShape } from '../paths/intraday-shapes';
import type { RandomStream } from '../random-stream';
import type { DayTicks } from './day-bars';

/** One trading day of a contract, minute by minute. Prices are whole ticks. */
export interface ContractDay {
  sessions: DaySessions;
  total: DayTicks;
  open: Int32Array;
  high: Int32Array;
  low: Int32Array;
  close: Int32Array;
  /** Lots since the day began, at the end of each minute. */
  volume: Int32Array;
}

/** A contract that ends at its limit has got there when this share of the day is done, and stays. */
const LIMIT_REACHED = 0.4;

/** A minute needs this many lots to show an open, two extremes and a close of its own. */
const FULL_MINUTE = 4;

/**
 * Fills a known day with minutes: they begin, end and turn exactly where the day says. `ownShare` is the share of
 * the moves that is the contract's alone.
 */
export function createContractDay(
  total: DayTicks,
  shape: IntradayShape,
  ownShare: number,
  random: RandomStream,
): ContractDay {
  const { sessions } = shape;
  const count = sessions.minutes;
  const block = new Int32Array(5 * count);
  const column = (index: number) => block.subarray(index * count, (index + 1) * count);
  const day: ContractDay = {
    sessions,
    total,
    open: column(0),
    high: column(1),
    low: column(2),
    close: column(3),
    volume: column(4),
  };
  const turns = drawPrices(day, shape, ownShare, random);
  shareOutVolume(day, shape, random, [0, ...turns, count - 1]);
  settleThinMinutes(day);
  return day;
}

/** Returns the minutes of the day's high and low. */
function drawPrices(
  day: ContractDay,
  shape: IntradayShape,
  ownShare: number,
  random: RandomStream,
): [number, number] {
  const { total, open, high, low, close } = day;
  const count = close.length;
  const way = Math.log(total.close / total.open);
  const natural = (deviation: number, share: number) => total.open * Math.exp(way * share + deviation);

  const isAtLimit = (minute: number) => total.limitSide !== 0 && shape.openShare[minute]! >= LIMIT_REACHED;
  const doneBy = (share: number) => (total.limitSide === 0 ? share : Math.min(1, share / LIMIT_REACHED));

  const path: number[] = [];
  /** How far the contract strays from the other months; nothing is left of it at the close. */
  const strays: number[] = [];
  let stray = 0;
  let [highest, lowest] = [0, 0];
  for (let minute = 0; minute < count; minute++) {
    stray += ownShare * shape.size[minute]! * random.bell();
    strays.push(stray * (1 - shape.closeShare[minute]!));
    path.push(
      isAtLimit(minute)
        ? total.close
        : natural(shape.close[minute]! + strays[minute]!, doneBy(shape.closeShare[minute]!)),
    );
    if (path[minute]! > path[highest]!) highest = minute;
    if (path[minute]! < path[lowest]!) lowest = minute;
  }
  // What is missing to the day's extremes, or too much, is made up around the turning points.
  const [missingAbove, missingBelow] = [total.high - path[highest]!, total.low - path[lowest]!];
  const width = count / 8;
  const adjusted = (price: number, minute: number) =>
    price +
    missingAbove * swell((minute - highest) / width) +
    missingBelow * swell((minute - lowest) / width);
  const within = (ticks: number) => Math.min(total.high, Math.max(total.low, Math.round(ticks)));
  // A path that would still run beyond turns back instead of sticking to the limit.
  const folded = (price: number) => {
    const beyond = Math.max(price - total.high, 0) - Math.max(total.low - price, 0);
    return within(price - 2 * beyond);
  };

  for (let minute = 0; minute < count; minute++) {
    if (isAtLimit(minute)) {
      for (const column of [open, high, low, close]) column[minute] = total.close;
      continue;
    }
    // Only over a break does the way jump between two minutes.
    const isAfterBreak = minute > 0 && shape.open[minute] !== shape.close[minute - 1];
    const before = minute === 0 ? total.open : close[minute - 1]! + Math.round(random.uniform() * 1.4 - 0.7);
    open[minute] = folded(
      isAfterBreak
        ? adjusted(
            natural(shape.open[minute]! + strays[minute - 1]!, doneBy(shape.openShare[minute]!)),
            minute,
          )
        : before,
    );
    close[minute] = folded(
      minute === count - 1 ? total.close : adjusted(path[minute]!, minute) + 0.25 * random.bell(),
    );
    const reach = 0.55 * shape.size[minute]! * total.close;
    const up = Math.floor(Math.abs(random.bell()) * reach + random.uniform());
    const down = Math.floor(Math.abs(random.bell()) * reach + random.uniform());
    high[minute] = within(Math.max(open[minute]!, close[minute]!) + up);
    low[minute] = within(Math.min(open[minute]!, close[minute]!) - down);
  }
  high[highest] = total.high;
  low[lowest] = total.low;
  return [highest, lowest];
}

/** 1 at 0, falling to 0 at a distance of 1. */
const swell = (distance: number) => (Math.abs(distance) < 1 ? (1 - distance * distance) ** 2 : 0);

/** Volume comes with movement; the minutes that make the day's prices have enough of it. */
function shareOutVolume(
  day: ContractDay,
  shape: IntradayShape,
  random: RandomStream,
  fullMinutes: readonly number[],
): void {
  const { total, high, low, volume } = day;
  const weights: number[] = [];
  let sum = 0;
  for (let minute = 0; minute < volume.length; minute++) {
    const size = shape.size[minute]! * total.close;
    const move = (high[minute]! - low[minute]!) / Math.max(size, 0.5);
    sum += size ** 1.4 * (0.35 + 0.45 * move) * Math.exp(0.35 * random.bell());
    weights.push(sum);
  }
  const shared = total.volume - FULL_MINUTE * fullMinutes.length;
  for (let minute = 0; minute < volume.length; minute++) {
    let given = 0;
    for (const full of fullMinutes) if (full <= minute) given += FULL_MINUTE;
    volume[minute] = given + Math.floor(shared * (weights[minute]! / sum));
  }
}

/** One lot has one price; a minute without a trade keeps the last one. */
function settleThinMinutes(day: ContractDay): void {
  const { open, high, low, close, volume } = day;
  let price = day.total.previousClose;
  for (let minute = 0; minute < volume.length; minute++) {
    const lots = lotsOfMinute(day, minute);
    if (lots === 0) close[minute] = price;
    if (lots < 2) open[minute] = close[minute]!;
    if (lots < FULL_MINUTE) {
      high[minute] = Math.max(open[minute]!, close[minute]!);
      low[minute] = Math.min(open[minute]!, close[minute]!);
    }
    price = close[minute]!;
  }
}

export function lotsOfMinute({ volume }: ContractDay, minute: number): number {
  return volume[minute]! - (minute === 0 ? 0 : volume[minute - 1]!);
}
