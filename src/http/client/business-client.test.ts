/*
 * Tests `createB2BClient` against a local server that keeps the incoming requests in `asked` and
 * leaves the reply to the current `answer`. The cases cover what is sent, which statuses count as
 * failures, how error messages are chosen, and how waiting ends.
 */
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { createB2BClient } from './business-client';

let server: Server;
let base: string;
let asked: IncomingMessage[] = [];
let answer: (response: ServerResponse) => void;

beforeAll(async () => {
  server = createServer((request, response) => {
    asked.push(request);
    answer(response);
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  base = `http://127.0.0.1:${(server.address() as AddressInfo).port}/api/b2b/v1`;
});
afterAll(() => {
  server.closeAllConnections();
  server.close();
});

const client = (timeout?: number) =>
  createB2BClient({ base, headers: { Authorization: 'Bearer t' }, timeout });

it('asks with its token, without cookies, and merges headers', async () => {
  asked = [];
  answer = (response) => response.writeHead(200, { ETag: '"2"' }).end('{"data":[1]}');
  // `offset: 0` must reach the URL while the undefined `pair_id` must not.
  const params = { offset: 0, core_only: true, pair_id: undefined };
  const reply = await client().get('spreads/a%2Fb', { params, headers: { 'If-None-Match': '"1"' } });
  expect(reply).toMatchObject({ status: 200, body: { data: [1] } });
  expect(reply.headers.get('ETag')).toBe('"2"');
  // The `%2F` arrives unchanged: the client doesn't encode or decode path segments itself.
  expect(asked[0]).toMatchObject({
    url: '/api/b2b/v1/spreads/a%2Fb?offset=0&core_only=true',
    headers: { authorization: 'Bearer t', 'if-none-match': '"1"' },
  });
});

it('lets through what the caller does not call a failure', async () => {
  answer = (response) => response.writeHead(304).end();
  const isFailure = (status: number) => status >= 400;
  // The same 304 passes under the caller's own rule and is rejected by default, where only 200 to
  // 299 are good. Its empty text gives an undefined body, not an unreadable one.
  expect(await client().get('oi/latest', { isFailure })).toMatchObject({ status: 304, body: undefined });
  await expect(client().get('oi/latest')).rejects.toMatchObject({ status: 304 });
});

// The message comes from inside `error`; where that has none, or the text is no JSON, the status
// makes up the message. Unreadable text under status 200 is a failure as well.
it.each([
  [409, '{"error":{"code":"GONE","message":"快照已变化"}}', '快照已变化'],
  [503, '{"error":{"reason":"WARMING_UP","message":"准备中"}}', '准备中'],
  [500, '{"error":{}}', '请求失败 (500)'],
  [502, '<html>Bad gateway</html>', '请求失败 (502)'],
  [200, '<html>Sign in to this network</html>', '服务返回的内容无法读取'],
])('reports status %i with %s', async (status, text, message) => {
  answer = (response) => response.writeHead(status).end(text);
  await expect(client().get('x')).rejects.toMatchObject({ status, message });
});

it('gives up once after its time, and when the caller does', async () => {
  asked = [];
  // Never answers, so only the deadline or the caller can end the wait.
  answer = () => {};
  await expect(client(20).get('x')).rejects.toMatchObject({ message: '请求超时' });
  // On a busy machine even the one may not have arrived.
  expect(asked.length).toBeLessThan(2);
  const caller = new AbortController();
  const request = client().get('x', { signal: caller.signal });
  caller.abort();
  // The caller's abort comes through as `AbortError` and isn't wrapped in an `ApiError`.
  await expect(request).rejects.toMatchObject({ name: 'AbortError' });
});
