/*
 * Sends requests to the service and unwraps the `result` of its answers. `initApiClient` has to
 * run first, as it fills the module-wide `config` that the requests read. `http` hands over to
 * `sendOnce`, which gets signature headers, fetches, and turns a bad outcome into a reported
 * `ApiError`. A rejected ticket is dropped and the request repeated once; a cancellation is thrown
 * without a report.
 */
import { ApiError, createHttpStatusError, envelopeMessage } from './api-error';
import {
  appendQueryText,
  buildClientTicketHeaders,
  buildSignedPath,
  configureClientTicket,
  dropRejectedTicket,
  type TicketSource,
} from './client-ticket';
import { parseAnswer } from './parse-answer';
import { CLIENT_TICKET_PATH, REQUEST_TIMEOUT_MS, SERVICE_HEADERS, SERVICE_STATUS } from './service-contract';

export interface ApiClientConfig extends TicketSource {
  credentials?: RequestCredentials;
  /** Signing is on unless this is false. */
  enableClientTicket?: boolean;
  signSalt?: string;
  createSignatureHeaders?: (salt: string) => Record<string, string>;
  /** Told of every reported failure just before it is thrown. */
  onError?: (error: ApiError) => void;
}

export interface ApiRequest {
  /** Relative to the base, variable segments percent-encoded. */
  path: string;
  method?: string;
  params?: Readonly<Record<string, string | number | boolean | null | undefined>>;
  body?: unknown;
  /**
   * Takes precedence over `body` when both are given.
   */
  formData?: FormData;
  signal?: AbortSignal;
  /**
   * In milliseconds, counted from the moment of sending; waiting for a ticket comes on top.
   */
  timeout?: number;
  includeClientId?: boolean;
  credentials?: RequestCredentials;
}

let config: ApiClientConfig | null = null;

export function initApiClient(next: ApiClientConfig): void {
  // One slash at the end is removed because `sendOnce` puts its own between base and path.
  config = { ...next, baseURL: next.baseURL.replace(/\/$/, '') };
  configureClientTicket(next);
}

/** Sends one request to the service and gives the `result` of its answer. */
export function http<T = unknown>(request: ApiRequest): Promise<T> {
  return sendOnce<T>(request, true);
}

/**
 * Only null and undefined are left out, while 0, false and the empty string are kept: `{ to: 2,
 * none: undefined }` gives `to=2`.
 */
export function toQueryText(params: ApiRequest['params']): string {
  const given = Object.entries(params ?? {}).filter(([, value]) => value !== undefined && value !== null);
  return new URLSearchParams(given.map(([name, value]) => [name, String(value)])).toString();
}

/** Ends the wait when the caller cancels, while the shared work goes on for the others. */
function untilCancelled<T>(work: Promise<T>, signal: AbortSignal | undefined): Promise<T> {
  if (!signal) return work;
  return new Promise((resolve, reject) => {
    const cancel = () => reject(signal.reason);
    // A signal that has already been aborted fires no further event, so it has to be checked by
    // hand.
    if (signal.aborted) cancel();
    signal.addEventListener('abort', cancel, { once: true });
    // Both outcomes are handled here, so work that fails after a cancellation causes no unhandled
    // rejection.
    work.then(resolve, reject).finally(() => signal.removeEventListener('abort', cancel));
  });
}

function saltHeaders({ signSalt, createSignatureHeaders }: ApiClientConfig): Record<string, string> {
  return signSalt && createSignatureHeaders ? createSignatureHeaders(signSalt) : {};
}

async function signatureHeaders(
  client: ApiClientConfig,
  request: ApiRequest,
  query: string,
  bodyText: string,
): Promise<Record<string, string>> {
  if (client.enableClientTicket === false) return saltHeaders(client);
  // A request for the ticket itself can't wait for a ticket.
  if (request.path === CLIENT_TICKET_PATH) return {};
  const signedPath = buildSignedPath(client.baseURL, request.path, query);
  const headers = await untilCancelled(
    buildClientTicketHeaders(request.method ?? 'GET', signedPath, bodyText),
    request.signal,
  );
  // Without a ticket id among the headers there is no ticket to sign with, and the salt headers
  // stand in if they are configured.
  return SERVICE_HEADERS.ticketId in headers ? headers : saltHeaders(client);
}

export function transportError(
  cause: unknown,
  where: { path: string; method: string },
  timeout: AbortSignal,
) {
  // Comes first because a passed deadline also surfaces as an ordinary error from `fetch`.
  if (timeout.aborted) return new ApiError('请求超时', { ...where, cause });
  // The platform reports every failed connection as a type error with a message of its own.
  const message = cause instanceof Error && !(cause instanceof TypeError) ? cause.message : '网络请求失败';
  return new ApiError(message, { ...where, cause });
}

/**
 * Text that doesn't parse and bare values such as a number both become undefined, leaving the
 * caller to fall back on a general message.
 */
function parseBody(text: string): Record<string, unknown> | undefined {
  try {
    const body = parseAnswer(text);
    return typeof body === 'object' && body !== null ? (body as Record<string, unknown>) : undefined;
  } catch {
    return undefined;
  }
}

function namesReason(result: unknown): boolean {
  return typeof result === 'object' && result !== null && 'reason' in result;
}

/** `sender` is whose request it is: somebody else may have signed in by the time it goes out. */
async function sendOnce<T>(
  request: ApiRequest,
  allowTicketRetry: boolean,
  sender = config?.getAuthToken?.(),
): Promise<T> {
  if (!config) throw new Error('Call initApiClient() before using API');
  // Holds on to the configuration so that a later `initApiClient` can't change this request
  // halfway.
  const client = config;
  const { formData, signal } = request;
  const method = request.method ?? 'GET';
  const where = { path: request.path, method };

  // Used for the signature and the URL alike; the two must not differ.
  const query = toQueryText(request.params);
  // An upload is signed as an empty string, since its multipart text is only put together by
  // `fetch`.
  const bodyText = formData || request.body === undefined ? '' : JSON.stringify(request.body);
  const signature = await signatureHeaders(client, request, query, bodyText);

  // What was begun before anybody was in goes with whoever is in by now.
  const token = sender || client.getAuthToken?.();
  const report = (error: ApiError): ApiError => {
    // That the last user is refused says nothing about the one who has signed in since.
    const isPast = error.status === SERVICE_STATUS.unauthorized && token && token !== client.getAuthToken?.();
    if (!isPast) client.onError?.(error);
    return error;
  };
  const clientId = request.includeClientId === false ? null : client.getClientId?.();
  const timeout = AbortSignal.timeout(request.timeout ?? REQUEST_TIMEOUT_MS);
  let response: Response;
  let answer: string;
  try {
    response = await fetch(`${client.baseURL}/${appendQueryText(request.path.replace(/^\//, ''), query)}`, {
      method,
      body: formData ?? (bodyText || undefined),
      credentials: request.credentials ?? client.credentials ?? 'omit',
      headers: {
        Accept: 'application/json',
        ...(bodyText && { 'Content-Type': 'application/json' }),
        ...(token && { Authorization: `Bearer ${token}` }),
        ...(clientId && { [SERVICE_HEADERS.clientId]: clientId }),
        ...signature,
      },
      signal: signal ? AbortSignal.any([signal, timeout]) : timeout,
    });
    // Read inside the `try`, so a time-out or lost connection in the middle of the body is handled
    // like one before it.
    answer = await response.text();
  } catch (cause) {
    // The caller's own cancellation is passed on as it came and isn't reported.
    if (signal?.aborted) throw cause;
    throw report(transportError(cause, where, timeout));
  }

  const { status } = response;
  if (status === SERVICE_STATUS.cancelled) throw new DOMException('请求已取消', 'AbortError');
  const body = parseBody(answer);

  if (
    allowTicketRetry &&
    client.enableClientTicket !== false &&
    status === SERVICE_STATUS.ticketRejected &&
    namesReason(body?.result)
  ) {
    // Names the ticket this try was signed with, or undefined if it went out unsigned.
    dropRejectedTicket(signature[SERVICE_HEADERS.ticketId]);
    // `false` rules out a third try. Passing `sender` keeps the first user's token; if it is
    // undefined, the default parameter looks it up anew.
    return sendOnce<T>(request, false, sender);
  }
  if (!response.ok) throw report(createHttpStatusError(response, body, request));
  // Also catches a body that couldn't be read, whose code is undefined. No status goes into the
  // details, which marks a failure reported under a good status.
  if (body?.code !== 0 && body?.code !== '0') {
    const details = { ...where, code: body?.code, result: body?.result };
    throw report(new ApiError(envelopeMessage(body) ?? '请求失败', details));
  }
  return body.result as T;
}
