import { DEFAULT_TRADING_STATE, type TradingState } from '../state/trading-state';

/** One step of the way from the old value of a field to the new one. */
export type FieldChange =
  | { readonly value: unknown }
  /** Of a list: this stretch of the old one comes next. */
  | { readonly keep: readonly [from: number, to: number] }
  /** Of a list: these records come next. */
  | { readonly add: readonly unknown[] }
  /** Of a map. */
  | { readonly set: Readonly<Record<string, unknown>> }
  | { readonly drop: readonly string[] };

/**
 * What the main process tells a window about the trading state. Lists of a busy day are long and change in
 * single records, so only these travel; a change too big for one message comes in several.
 */
export interface StateUpdate {
  /** The window starts over from the default state. */
  readonly restart?: true;
  /** Nothing counts before the last message of a change. */
  readonly more?: true;
  readonly changes: readonly (readonly [field: keyof TradingState, change: FieldChange])[];
}

type Change = StateUpdate['changes'][number];
type Entries = Readonly<Record<string, unknown>>;

/** Few enough records for both processes to answer the user in between. */
const RECORDS_PER_UPDATE = 200;
/** Entries of a map may hold several records. */
const ENTRIES_PER_CHANGE = 20;

const MAP_FIELDS: ReadonlySet<keyof TradingState> = new Set([
  'positions',
  'autoParents',
  'orderTradeSummaries',
  'infoRateStats',
  'instrumentThresholdCache',
] as const);

/**
 * The way from the state that a window knows, if any, to the next one. Records are values: one that has not
 * changed is the very same record in both.
 */
export function* describeStateChange(
  known: TradingState | undefined,
  next: TradingState,
): Generator<StateUpdate> {
  let update: { restart?: true; changes: Change[] } = known
    ? { changes: [] }
    : { restart: true, changes: [] };
  let size = 0;
  for (const change of findChanges(known ?? DEFAULT_TRADING_STATE, next)) {
    if (size >= RECORDS_PER_UPDATE) {
      yield { ...update, more: true };
      update = { changes: [] };
      size = 0;
    }
    update.changes.push(change);
    size += sizeOf(change[1]);
  }
  yield update;
}

function* findChanges(known: TradingState, next: TradingState): Generator<Change> {
  for (const field of Object.keys(next) as (keyof TradingState)[]) {
    const [before, after] = [known[field], next[field]];
    if (before === after) continue;
    if (Array.isArray(before) && Array.isArray(after)) {
      for (const change of findListChanges(before, after)) yield [field, change];
    } else if (MAP_FIELDS.has(field)) {
      for (const change of findMapChanges(before as Entries, after as Entries)) yield [field, change];
    } else {
      yield [field, { value: after }];
    }
  }
}

function* findListChanges(before: readonly unknown[], after: readonly unknown[]): Generator<FieldChange> {
  if (after.length === 0) {
    yield { add: [] };
    return;
  }
  const shorter = Math.min(before.length, after.length);
  let head = 0;
  while (head < shorter && before[head] === after[head]) head += 1;
  let tail = 0;
  while (tail < shorter - head && before[before.length - 1 - tail] === after[after.length - 1 - tail]) {
    tail += 1;
  }
  if (head > 0) yield { keep: [0, head] };
  yield* findMovedRecords(before, after, head, tail);
  if (tail > 0) yield { keep: [before.length - tail, before.length] };
}

/** Between the stretches that the lists begin and end with, records may have come, gone or moved. */
function* findMovedRecords(
  before: readonly unknown[],
  after: readonly unknown[],
  head: number,
  tail: number,
): Generator<FieldChange> {
  const places = new Map<unknown, number>();
  for (let index = head; index < before.length - tail; index += 1) places.set(before[index], index);
  const end = after.length - tail;
  let index = head;
  while (index < end) {
    const start = index;
    const from = places.get(after[index]);
    if (from === undefined) {
      while (index < end && index - start < RECORDS_PER_UPDATE && !places.has(after[index])) index += 1;
      yield { add: after.slice(start, index) };
    } else {
      while (index < end && places.get(after[index]) === from + index - start) index += 1;
      yield { keep: [from, from + index - start] };
    }
  }
}

function* findMapChanges(before: Entries, after: Entries): Generator<FieldChange> {
  const changed = Object.keys(after).filter((key) => after[key] !== before[key]);
  for (let start = 0; start < changed.length; start += ENTRIES_PER_CHANGE) {
    const keys = changed.slice(start, start + ENTRIES_PER_CHANGE);
    yield { set: Object.fromEntries(keys.map((key) => [key, after[key]])) };
  }
  const gone = Object.keys(before).filter((key) => !(key in after));
  if (gone.length > 0) yield { drop: gone };
}

function sizeOf(change: FieldChange): number {
  if ('add' in change) return change.add.length;
  return 'set' in change ? RECORDS_PER_UPDATE / 4 : 1;
}
