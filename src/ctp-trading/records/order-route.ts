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

/** System ids are unique within an exchange only. */
export function mayShareExchange(left: string, right: string): boolean {
  return !left || !right || left === right;
}
