/**
 * What the client and the Quorvane service agree on for every request: headers, statuses, limits and the signature.
 * The paths and answers of each domain stand in its own contract beside this folder. Both sides import these files, so
 * neither can drift.
 */
import { hmacSha256, sha256, toHex } from './sha256';

/** Stands between the web origin and every path below. */
export const API_PREFIX = '/api';
/** Issues the secret that requests are signed with. */
export const CLIENT_TICKET_PATH = 'client-ticket';

export const SERVICE_HEADERS = {
  clientId: 'X-Client-Id',
  ticketId: 'X-Ticket-Id',
  signature: 'X-Sign',
} as const;

/** Statuses with a meaning of their own. */
export const SERVICE_STATUS = {
  unauthorized: 401,
  notFound: 404,
  validationFailed: 422,
  tooManyRequests: 429,
  /** with a `reason` in the result: the client ticket is no longer accepted, sign again with a new one */
  ticketRejected: 460,
  cancelled: 499,
} as const;

/** `reason` in the result of a 401 answer. */
export const AUTH_FAILURE_REASONS = ['login_required', 'token_expired', 'session_revoked'] as const;
export type AuthFailureReason = (typeof AUTH_FAILURE_REASONS)[number];

export const REQUEST_TIMEOUT_MS = 15_000;
export const BATCH_REQUEST_TIMEOUT_MS = 60_000;
export const TICKET_TIMEOUT_MS = 15_000;

/** Path and query as they are signed: the path percent-decoded, the query exactly as sent. */
export function canonicalizeSignPath(pathWithQuery: string): string {
  const mark = pathWithQuery.indexOf('?');
  const path = mark < 0 ? pathWithQuery : pathWithQuery.slice(0, mark);
  const query = mark < 0 ? '' : pathWithQuery.slice(mark);
  try {
    return decodeURIComponent(path) + query;
  } catch {
    return path + query;
  }
}

export interface SignedRequest {
  method: string;
  /** canonical, with the API prefix, for example "/api/history?symbol=IF2406" */
  path: string;
  /** the body as sent; empty for forms and requests without one */
  body: string | Uint8Array;
}

/** The value of the signature header: both sides compute it from the ticket's secret. */
export function signRequest({ method, path, body }: SignedRequest, secret: string): string {
  const utf8 = new TextEncoder();
  const bodyHash = toHex(sha256(typeof body === 'string' ? utf8.encode(body) : body));
  const canonical = `${method.toUpperCase()}\n${path}\n${bodyHash}`;
  return toHex(hmacSha256(utf8.encode(secret), utf8.encode(canonical)));
}
