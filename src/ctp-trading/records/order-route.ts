/**
 * Until the exchange has given an order its system id, the order is known by its route:
 * the session that placed it and the reference it got there.
 */
interface Routed {
  readonly exchangeId: string;
  readonly frontId: number;
  readonly sessionId: number;
}

export interface RouteReaders<T> {
  sysId(record: T): string;
  /** The reference within the session; empty when the record has none. */
  reference(record: T): string;
}

/** The route written as an id; empty without a reference. */
export function routeIdentity(frontId: number, sessionId: number, reference: string): string {
  return reference ? `${frontId}|${sessionId}|${reference}` : '';
}

/** Where in the list the record stands that the incoming one updates, or -1. */
export function findRoutedRecord<T extends Routed>(
  records: readonly T[],
  incoming: T,
  read: RouteReaders<T>,
): number {
  const sysId = read.sysId(incoming);
  const reference = read.reference(incoming);
  const sharesRoute = (stored: T) =>
    reference !== '' &&
    stored.frontId === incoming.frontId &&
    stored.sessionId === incoming.sessionId &&
    read.reference(stored) === reference;

  if (!sysId) return records.findIndex(sharesRoute);
  return records.findIndex((stored) => {
    const storedSysId = read.sysId(stored);
    return storedSysId
      ? storedSysId === sysId && mayShareExchange(stored.exchangeId, incoming.exchangeId)
      : sharesRoute(stored);
  });
}

interface Placed<T> {
  readonly record: T;
  readonly place: number;
}

/**
 * Finds the same as `findRoutedRecord` without looking through the list each time. New records get the places after the
 * last one, though they come to stand first.
 */
export class RoutedIndex<T extends Routed> {
  readonly #read: RouteReaders<T>;
  readonly #count: number;
  readonly #records: T[] = [];
  readonly #bySysId = new Map<string, readonly Placed<T>[]>();
  readonly #byRoute = new Map<string, readonly Placed<T>[]>();

  constructor(records: readonly T[], read: RouteReaders<T>) {
    this.#read = read;
    this.#count = records.length;
    for (const [place, record] of records.entries()) this.note(record, place);
  }

  /** The record that stands there from now on. */
  note(record: T, place: number): void {
    const former = this.#records[place];
    if (former) {
      remove(this.#bySysId, this.#read.sysId(former), place);
      remove(this.#byRoute, this.#routeOf(former), place);
    }
    this.#records[place] = record;
    add(this.#bySysId, this.#read.sysId(record), { record, place });
    add(this.#byRoute, this.#routeOf(record), { record, place });
  }

  /** -1 when there is none. */
  find(incoming: T): number {
    const sysId = this.#read.sysId(incoming);
    const routed = this.#byRoute.get(this.#routeOf(incoming)) ?? [];
    if (!sysId) return this.#first(routed);
    const numbered = this.#bySysId.get(sysId) ?? [];
    return this.#first([
      ...numbered.filter(({ record }) => mayShareExchange(record.exchangeId, incoming.exchangeId)),
      ...routed.filter(({ record }) => !this.#read.sysId(record)),
    ]);
  }

  #first(found: readonly Placed<T>[]): number {
    const rank = (place: number) => (place < this.#count ? place : -place);
    let first = found[0]?.place ?? -1;
    for (const { place } of found) if (rank(place) < rank(first)) first = place;
    return first;
  }

  #routeOf(record: T): string {
    return routeIdentity(record.frontId, record.sessionId, this.#read.reference(record));
  }
}

function add<T>(index: Map<string, readonly Placed<T>[]>, key: string, placed: Placed<T>): void {
  if (key) index.set(key, [...(index.get(key) ?? []), placed]);
}

function remove<T>(index: Map<string, readonly Placed<T>[]>, key: string, place: number): void {
  const others = index.get(key)?.filter((placed) => placed.place !== place) ?? [];
  index.set(key, others);
}

/** System ids are unique within an exchange only. */
export function mayShareExchange(left: string, right: string): boolean {
  return !left || !right || left === right;
}
