import {
  CLIENT_TICKET_PATH,
  canonicalizeSignPath,
  SERVICE_HEADERS,
  SERVICE_STATUS,
  signRequest,
  TICKET_TIMEOUT_MS,
} from './service-contract';

/** The short-lived secret that requests are signed with. It stays in this window's memory. */
export interface ClientTicket {
  ticketId: string;
  secret: string;
  /** milliseconds since the epoch */
  expiresAt: number;
}

export interface TicketSource {
  baseURL: string;
  getAuthToken?: () => string | null | undefined;
  getClientId?: () => string | null | undefined;
}

/** A ticket this close to its end might not survive the way to the service. */
const EXPIRY_MARGIN_MS = 5_000;

/** A ticket request that takes longer than this gets a second one at its side. */
const PATIENCE_MS = 3_000;

let source: TicketSource = { baseURL: '' };
let ticket: ClientTicket | null = null;
let pending: Promise<ClientTicket | null> | null = null;
let unsupported = false;

export function configureClientTicket(next: TicketSource): void {
  source = { ...next, baseURL: next.baseURL.replace(/\/$/, '') };
  unsupported = false;
  dropClientTicket();
}

/** Forgets the ticket, also one that is still on its way. */
export function dropClientTicket(): void {
  ticket = null;
  pending = null;
}

/** Forgets the ticket that the service refused, unless a newer one has taken its place. */
export function dropRejectedTicket(ticketId: string | undefined): void {
  if (ticket?.ticketId === ticketId) ticket = null;
  // Whoever asks for a ticket has some, whatever it said before.
  if (ticketId === undefined) unsupported = false;
}

export async function fetchTicket(): Promise<ClientTicket | null> {
  const token = source.getAuthToken?.();
  const clientId = source.getClientId?.();
  const response = await fetch(`${source.baseURL}/${CLIENT_TICKET_PATH}`, {
    method: 'POST',
    credentials: 'omit',
    headers: {
      Accept: 'application/json',
      ...(token && { Authorization: `Bearer ${token}` }),
      ...(clientId && { [SERVICE_HEADERS.clientId]: clientId }),
    },
    signal: AbortSignal.timeout(TICKET_TIMEOUT_MS),
  });
  if (response.status === SERVICE_STATUS.notFound) {
    unsupported = true;
    return null;
  }
  const body = await response.json().catch(() => null);
  if (!response.ok || (body?.code !== 0 && body?.code !== '0')) {
    throw new Error(body?.message || `领取访问凭证失败 (${response.status})`);
  }
  const { ticket_id: ticketId, secret, expires_in: expiresIn } = body.result ?? {};
  if (!ticketId || !secret || !expiresIn) throw new Error('访问凭证响应无效');
  return { ticketId, secret, expiresAt: Date.now() + expiresIn * 1000 };
}

/** One request that hangs must not hold up the window: the first answer of two counts. */
async function fetchTicketInTime(): Promise<ClientTicket | null> {
  const first = fetchTicket();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const overdue = new Promise<true>((resolve) => {
    timer = setTimeout(() => resolve(true), PATIENCE_MS);
  });
  try {
    if (!(await Promise.race([first.then(() => false), overdue]))) return await first;
  } finally {
    clearTimeout(timer);
  }
  return Promise.any([first, fetchTicket()]).catch(() => first);
}

/** All requests that need a ticket at the same moment share one ticket request. */
export function ensureClientTicket(): Promise<ClientTicket | null> {
  if (unsupported) return Promise.resolve(null);
  if (ticket && Date.now() < ticket.expiresAt - EXPIRY_MARGIN_MS) return Promise.resolve(ticket);
  if (pending) return pending;
  const request = fetchTicketInTime().then(
    (fetched) => {
      if (pending === request) {
        ticket = fetched;
        pending = null;
      }
      return fetched;
    },
    (error: unknown) => {
      if (pending === request) pending = null;
      throw error;
    },
  );
  pending = request;
  return request;
}

/** Adds a query to a path that may already carry one. */
export const appendQueryText = (path: string, query: string): string =>
  query ? `${path}${path.includes('?') ? '&' : '?'}${query}` : path;

export function buildSignedPath(baseURL: string, path: string, query: string): string {
  let prefix = '';
  try {
    prefix = new URL(baseURL, 'http://localhost').pathname.replace(/\/$/, '');
  } catch {
    // falls back below
  }
  const full = `${prefix || '/api'}/${path.replace(/^\//, '')}`;
  const pathEnd = full.includes('?') ? full.indexOf('?') : full.length;
  const collapsed = full.slice(0, pathEnd).replace(/\/{2,}/g, '/') + full.slice(pathEnd);
  return canonicalizeSignPath(appendQueryText(collapsed, query));
}

export async function buildClientTicketHeaders(
  method: string,
  signedPath: string,
  bodyText: string,
  given?: ClientTicket,
): Promise<Record<string, string>> {
  const used = given ?? (await ensureClientTicket());
  if (!used) return {};
  return {
    [SERVICE_HEADERS.ticketId]: used.ticketId,
    [SERVICE_HEADERS.signature]: signRequest({ method, path: signedPath, body: bodyText }, used.secret),
  };
}
