import { clamp } from '@/shared-core/format/numbers';
import type { Band } from './axis-label';

interface Group {
  readonly sum: number;
  readonly count: number;
}

const middleOf = ({ sum, count }: Group) => sum / count;

/** Ascending levels, each as near to its own as the others let it. */
function spreadBetween(levels: readonly number[], size: number, { from, to }: Band): number[] {
  const groups: Group[] = [];
  levels.forEach((level, index) => {
    // Where the first label would be if this one touched all before it. Those that would overlap move together.
    let group: Group = { sum: level - index * size, count: 1 };
    for (let last = groups.at(-1); last && middleOf(last) > middleOf(group); last = groups.at(-1)) {
      group = { sum: last.sum + group.sum, count: last.count + group.count };
      groups.pop();
    }
    groups.push(group);
  });
  const highest = to - (levels.length - 0.5) * size;
  return groups
    .flatMap((group) => new Array<number>(group.count).fill(clamp(middleOf(group), from + size / 2, highest)))
    .map((start, index) => start + index * size);
}

/**
 * Where labels of one size go along an axis, so that none covers another or the `fixed` one. What finds no room has no
 * level.
 */
export function spreadLabels(
  levels: readonly number[],
  size: number,
  length: number,
  fixed: Band = { from: 0, to: 0 },
): (number | undefined)[] {
  const above: Band = { from: 0, to: fixed.from };
  const below: Band = { from: fixed.to, to: length };
  const roomIn = ({ from, to }: Band) => Math.max(0, Math.floor((to - from) / size));
  const order = levels
    .map((_, index) => index)
    .sort((one, other) => levels[one]! - levels[other]!)
    .slice(0, roomIn(above) + roomIn(below));
  const wanted = order.map((index) => levels[index]!);
  const higher = wanted.filter((level) => level < (fixed.from + fixed.to) / 2).length;
  const split = clamp(higher, wanted.length - roomIn(below), roomIn(above));
  const placed = [
    ...spreadBetween(wanted.slice(0, split), size, above),
    ...spreadBetween(wanted.slice(split), size, below),
  ];
  const spread = new Array<number | undefined>(levels.length).fill(undefined);
  order.forEach((index, at) => {
    spread[index] = placed[at];
  });
  return spread;
}
