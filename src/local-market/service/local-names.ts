import type { IncomingMessage } from 'node:http';

/** A page of a stranger whose name leads here calls the service by that name: only this machine's own names count. */
export const isCalledAsLocal = ({ headers: { host = '' } }: IncomingMessage): boolean =>
  /^(127\.0\.0\.1|localhost|\[::1\])(:\d+)?$/i.test(host);
