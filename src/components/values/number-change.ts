/**
 * The last value shown under each instance id of this window, so that a cell that is drawn anew still knows
 * what changed meanwhile.
 */
const globalValueHistory = new Map<string, number>();

export type NumberChange = {
  value: number;
  direction: 'up' | 'down' | undefined;
  /** From this character on, the text differs from the one before. */
  changedFrom: number;
};

/** A zero stands for "no value yet" and is no step on the way from one price to the next. */
const isValid = (value: number) => Number.isFinite(value) && value !== 0;

function firstDifference(before: string, after: string): number {
  if (before === after) return Number.POSITIVE_INFINITY;
  const shorter = Math.min(before.length, after.length);
  for (let index = 0; index < shorter; index++) {
    if (before[index] !== after[index]) return index;
  }
  return shorter;
}

export function nextNumberChange(
  shown: Omit<NumberChange, 'value'>,
  value: number,
  id: string,
  format: (value: number) => string,
): NumberChange {
  if (!Number.isFinite(value)) return { ...shown, value, changedFrom: Number.POSITIVE_INFINITY };
  const previous = globalValueHistory.get(id) ?? value;
  if (!isValid(value) || !isValid(previous) || value === previous) return { ...shown, value };
  return {
    value,
    direction: value > previous ? 'up' : 'down',
    changedFrom: firstDifference(format(previous), format(value)),
  };
}

export function rememberNumber(id: string, value: number): void {
  if (isValid(value) || (Number.isFinite(value) && !globalValueHistory.has(id)))
    globalValueHistory.set(id, value);
}

export function forgetNumber(id: string): void {
  globalValueHistory.delete(id);
}
