/** What became of an order that was merged into the state. */
export interface RecordCommit<T> {
  /** The record now stored. */
  readonly current: T;
  /** The record it replaced; absent for a new one, the same as `current` when nothing changed. */
  readonly previous?: T;
  readonly changed: boolean;
}

export interface MergedList<T> {
  readonly list: readonly T[];
  readonly commit: RecordCommit<T>;
}

/** Puts the record in place of the one at `index`, or first when there is none (-1). */
export function commitRecord<T>(
  list: readonly T[],
  index: number,
  record: T,
  equal: (left: T, right: T) => boolean,
): MergedList<T> {
  const previous = list[index];
  if (previous === undefined) {
    return { list: [record].concat(list), commit: { current: record, changed: true } };
  }
  if (equal(previous, record)) {
    return { list, commit: { current: previous, previous, changed: false } };
  }
  return { list: list.with(index, record), commit: { current: record, previous, changed: true } };
}
