import { onAuthSessionCleared } from '../../../ground/session/session-cleared';

/** Close what was begun on a page; each yields whether there was anything. */
const enders: (() => boolean)[] = [];

/**
 * An order that is begun on a page waits there while others are looked at. It ends with the account and the trading day
 * that it was meant for, whatever is on the screen by then.
 */
export const onPageOrdersEnd = (end: () => boolean): void => void enders.push(end);

/** Yields whether there were any. */
export const endPageOrders = (): boolean => enders.map((end) => end()).includes(true);

onAuthSessionCleared(endPageOrders);
