/*
 * Runs `http` against a real local server and checks both what arrives there and what the caller
 * gets back. The server logs each request in `received`, then answers ticket requests through
 * `answerTicket` and the others through `answer`. Tests swap these two handlers, sometimes in the
 * middle of a request, to play out expiry, refusal or silence. Failures passed to `onError`
 * collect in `reported`, and the state is set anew before each test.
 */
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { type ApiClientConfig, http, initApiClient } from './api-client';
import type { ApiError } from './api-error';
import { CLIENT_TICKET_PATH, canonicalizeSignPath, signRequest } from './service-contract';

interface Received {
  method: string;
  url: string;
  headers: IncomingMessage['headers'];
  body: string;
}
type Answer = (received: Received, response: ServerResponse) => void;

const SECRET = 'ticket secret';
let server: Server;
let baseURL: string;
let received: Received[];
let reported: ApiError[];
let answerTicket: Answer;
let answer: Answer;

/**
 * A string body is sent as it stands, which lets a test serve something that is no JSON.
 */
const reply = (status: number, body: unknown, headers = {}): Answer => {
  const text = typeof body === 'string' ? body : JSON.stringify(body);
  return (_, response) => response.writeHead(status, headers).end(text);
};
const success = (result: unknown) => reply(200, { code: 0, result });
const ticket = (id: string) => success({ ticket_id: id, secret: SECRET, expires_in: 600 });
/**
 * Matches by prefix: `calls('b')` would count `/api/bars` too, so paths compared within a test
 * must not begin alike.
 */
const calls = (path: string) => received.filter((call) => call.url.startsWith(`/api/${path}`));
/**
 * Turns the expected rejection into a value. `expect.fail` throws inside the first handler, which
 * the second one doesn't catch, so an unexpected success still fails the test.
 */
const failure = (request: Promise<unknown>) =>
  request.then(
    () => expect.fail('succeeded'),
    (error) => error,
  );

beforeAll(async () => {
  server = createServer(async (request, response) => {
    let body = '';
    for await (const chunk of request) body += chunk;
    const { method = '', url = '', headers } = request;
    const call = { method, url, headers, body };
    received.push(call);
    // The handler is looked up only once the body has been read, so one that is swapped while a
    // request is under way still takes effect.
    (url === `/api/${CLIENT_TICKET_PATH}` ? answerTicket : answer)(call, response);
  });
  // Port 0 lets the system choose a free port, which `baseURL` then picks up.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  baseURL = `http://127.0.0.1:${(server.address() as AddressInfo).port}/api`;
});
afterAll(() => {
  // Some tests leave responses open for good; without this, `close` would go on waiting for their
  // connections.
  server.closeAllConnections();
  server.close();
});

/**
 * The slash at the end is there on purpose: the client has to strip it before joining paths.
 */
const configure = (config: Partial<ApiClientConfig> = {}) =>
  initApiClient({ baseURL: `${baseURL}/`, onError: (error) => reported.push(error), ...config });

// Reconfiguring must also forget the previous test's ticket, or the counts of ticket requests
// below would be off.
beforeEach(() => {
  received = [];
  reported = [];
  answerTicket = ticket('t1');
  answer = success('fine');
  configure();
});

describe('a signed request', () => {
  it.each([
    ['query', { path: 'history', params: { symbol: 'IF 2406/豆', to: 2, none: undefined } }],
    ['leading slash and own query', { path: '/dto/M?exps=202509,202511' }],
    ['own query and params', { path: 'dto/M?exps=202509', params: { fresh: true } }],
    ['encoded segment', { path: `symbol/${encodeURIComponent('豆 粕')}` }],
    ['body', { path: 'last-bars', method: 'POST', body: { codes: ['豆粕'] } }],
  ])('carries a signature of what arrives: %s', async (_, request) => {
    await expect(http(request)).resolves.toBe('fine');
    const { method, url, headers, body } = received.at(-1)!;
    expect(headers['x-ticket-id']).toBe('t1');
    // The expected signature is computed from the URL and body as the server received them. It
    // matches only if the client signed the very encoding and parameter order that it sent.
    expect(headers['x-sign']).toBe(signRequest({ method, path: canonicalizeSignPath(url), body }, SECRET));
  });

  it('signs an upload with an empty body and names token and device', async () => {
    configure({ getAuthToken: () => 'bearer', getClientId: () => 'device' });
    const formData = new FormData();
    formData.set('avatar', new Blob(['picture']), 'me.png');
    await http({ path: 'user/avatar', method: 'POST', formData });
    const { headers, body } = received.at(-1)!;
    expect(body).toContain('picture');
    expect(headers).toMatchObject({ authorization: 'Bearer bearer', 'x-client-id': 'device' });
    // The multipart text does arrive, yet the signature covers an empty string in its place.
    expect(headers['x-sign']).toBe(
      signRequest({ method: 'POST', path: '/api/user/avatar', body: '' }, SECRET),
    );
  });
});

it('goes out under the name of whoever has begun it', async () => {
  let token = 'first user';
  configure({ getAuthToken: () => token });
  // The user changes while the request still waits for its ticket. The request must keep the token
  // that was current when it began.
  answerTicket = (call, response) => {
    token = 'next user';
    ticket('t1')(call, response);
  };
  // The call is logged before it is answered, so the first try sees a count of 1 and is rejected,
  // and the second sees 2 and succeeds. Both must carry the first user's token.
  answer = (call, response) =>
    (calls('a').length > 1 ? success('fine') : reply(460, { code: 1, result: { reason: 'expired' } }))(
      call,
      response,
    );
  await http({ path: 'a', method: 'POST', body: 1 });
  expect(calls('a').map(({ headers }) => headers.authorization)).toEqual([
    'Bearer first user',
    'Bearer first user',
  ]);

  const refuse = reply(401, { code: 1, result: { reason: 'session_revoked' } });
  // Request `b` starts as "next user" and is refused after "third user" has taken over, so its 401
  // isn't reported. Request `c` starts as "third user", who is still current when the 401 comes,
  // so that one is.
  answer = (call, response) => {
    token = 'third user';
    refuse(call, response);
  };
  await failure(http({ path: 'b' }));
  expect(reported).toEqual([]);
  const error = await failure(http({ path: 'c' }));
  expect(reported).toEqual([error]);
});

describe('client tickets', () => {
  it('are fetched once for requests that start together, and kept', async () => {
    // The first two share one ticket request, and the third uses the ticket they left behind.
    await Promise.all([http({ path: 'a' }), http({ path: 'b' })]);
    await http({ path: 'c' });
    expect(calls(CLIENT_TICKET_PATH)).toHaveLength(1);
  });

  it('are given up when the service has none', async () => {
    answerTicket = reply(404, '');
    await http({ path: 'a' });
    await http({ path: 'b' });
    // The 404 is remembered: the second request goes out unsigned without asking for a ticket
    // again.
    expect(calls(CLIENT_TICKET_PATH)).toHaveLength(1);
    expect(calls('b')[0]!.headers).not.toHaveProperty('x-sign');
  });

  it('are asked for again when the service wants one after all', async () => {
    answerTicket = reply(404, '');
    await http({ path: 'a' });
    answerTicket = ticket('t1');
    // Request `b` first goes out without a ticket, is refused with a reason, and is repeated with
    // `t1`.
    answer = (call, response) =>
      (call.headers['x-ticket-id']
        ? success('fine')
        : reply(460, { code: 1, result: { reason: 'missing' } }))(call, response);
    await expect(http({ path: 'b' })).resolves.toBe('fine');
  });

  it('are renewed once when the service rejects one', async () => {
    // The new ticket is put in place only when the first try arrives, so that try carries `t1` and
    // the repeat `t2`.
    answer = (call, response) => {
      answerTicket = ticket('t2');
      const good = call.headers['x-ticket-id'] === 't2';
      (good ? success('fine') : reply(460, { code: 1, result: { reason: 'expired' } }))(call, response);
    };
    await expect(http({ path: 'a', method: 'POST', body: 1 })).resolves.toBe('fine');

    // A `reason` of null still sets off the repeat, because only the presence of the key counts.
    // The second 460 is final, which makes two calls but one report.
    answer = reply(460, { code: 1, result: { reason: null } });
    const error = await failure(http({ path: 'b' }));
    expect(error).toMatchObject({ status: 460, message: '请求失败 (460)' });
    expect(calls('b')).toHaveLength(2);
    expect(reported).toEqual([error]);
  });

  it('fail their request unreported, and the next request tries again', async () => {
    // This answer has a good status but lacks the secret, so it can't be used for signing.
    answerTicket = reply(200, { code: 0, result: { ticket_id: 't' } });
    expect((await failure(http({ path: 'a' }))).message).toBe('访问凭证响应无效');
    answerTicket = reply(503, { code: 1 });
    expect((await failure(http({ path: 'a' }))).message).toBe('领取访问凭证失败 (503)');
    // A ticket failure ends the request before anything is sent, and so before the code that
    // reports.
    expect(reported).toEqual([]);
    answerTicket = ticket('t3');
    await expect(http({ path: 'a' })).resolves.toBe('fine');
  });

  it('that hang hold nobody who cancels, and one that comes late serves the others', async () => {
    let release = () => {};
    const asked = new Promise<void>((resolve) => {
      answerTicket = (call, response) => {
        release = () => ticket('late')(call, response);
        resolve();
      };
    });
    // Both requests wait for the same ticket. Cancelling one must neither end the shared wait nor
    // let the cancelled request go out later.
    const patient = http({ path: 'patient' });
    const abort = new AbortController();
    const impatient = failure(http({ path: 'impatient', signal: abort.signal }));
    await asked;
    abort.abort();
    expect((await impatient).name).toBe('AbortError');
    release();
    await expect(patient).resolves.toBe('fine');
    expect(calls('impatient')).toEqual([]);
    expect(reported).toEqual([]);
  });
});

it('sends a second ticket request when the first one hangs', async () => {
  // Only these two timers are faked, so the traffic with the local server runs in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    const asked = new Promise<void>((resolve) => {
      answerTicket = () => resolve();
    });
    const requests = Promise.all([http({ path: 'a' }), http({ path: 'b' })]);
    await asked;
    // Has to be in place before the clock moves, or the second ticket request would hang like the
    // first.
    answerTicket = ticket('t2');
    vi.advanceTimersByTime(3_000);
    await expect(requests).resolves.toEqual(['fine', 'fine']);
    expect(calls(CLIENT_TICKET_PATH)).toHaveLength(2);
  } finally {
    vi.useRealTimers();
  }
});

describe('a failed request', () => {
  // Covers the ways an item is worded: `body` is dropped from the location, a missing `msg` gets a
  // stock text, a plain string is used as it is, and the fourth item falls outside the limit of
  // three.
  const detail = [
    { loc: ['body', 'phone'], msg: 'field required' },
    { loc: ['query', 'page'] },
    'odd',
    { msg: 'fourth' },
  ];

  // A failure inside an answer with status 200 leaves `status` undefined. For the waiting time a
  // positive whole number in the header wins; a header of 0 is passed over, so 1.2 from the body
  // is rounded up to 2, and a date gives nothing.
  it.each<[string, Answer, object]>([
    [
      'envelope',
      reply(200, { code: 7, message: '没有权限', result: { a: 1 } }),
      {
        message: '没有权限',
        code: 7,
        result: { a: 1 },
        status: undefined,
      },
    ],
    ['no JSON', reply(200, '<html>'), { message: '请求失败', status: undefined }],
    ['server error', reply(502, ''), { message: '请求失败 (502)', status: 502 }],
    [
      'validation',
      reply(422, { detail }),
      {
        message: 'phone: field required；query.page: 参数无效；odd',
        code: 'VALIDATION_ERROR',
        result: detail,
      },
    ],
    [
      'rate, header',
      reply(429, {}, { 'Retry-After': '30' }),
      {
        message: '操作过于频繁，请稍后再试',
        retryAfter: 30,
      },
    ],
    [
      'rate, body',
      reply(429, { retry_after: 1.2, message: '慢' }, { 'Retry-After': '0' }),
      {
        message: '慢',
        retryAfter: 2,
      },
    ],
    [
      'rate, date',
      reply(429, {}, { 'Retry-After': 'Wed, 21 Oct 2026 07:28:00 GMT' }),
      {
        retryAfter: undefined,
      },
    ],
    ['connection lost', (_, response) => response.destroy(), { message: '网络请求失败' }],
  ])('is an ApiError that was reported: %s', async (_, given, expected) => {
    answer = given;
    const error = await failure(http({ path: 'flow-data', method: 'POST', body: {} }));
    expect(error).toMatchObject({ name: 'ApiError', path: 'flow-data', method: 'POST', ...expected });
    expect(reported).toEqual([error]);
  });

  it('tells a time-out from a cancellation', async () => {
    let arrived = () => {};
    const pending = new Promise<void>((resolve) => {
      arrived = resolve;
    });
    // Headers and a first byte arrive but the body never ends, so the time limit has to cover
    // reading the body too.
    answer = (_, response) => {
      response.writeHead(200);
      response.write('{');
      arrived();
    };
    expect((await failure(http({ path: 'slow', timeout: 20 }))).message).toBe('请求超时');
    const abort = new AbortController();
    const cancelled = failure(http({ path: 'slow', signal: abort.signal }));
    await pending;
    abort.abort();
    expect((await cancelled).name).toBe('AbortError');
    answer = reply(499, '');
    expect(await failure(http({ path: 'gone' }))).toMatchObject({
      name: 'AbortError',
      message: '请求已取消',
    });
    // Of the three failures only the time-out is reported. The caller's own abort and status 499
    // both count as cancellations.
    expect(reported).toHaveLength(1);
  });
});
