// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { PublishedEndpoint } from '../model/published-endpoints';
import { useTryIt } from './use-try-it';

const KEY = 'qt_secret';
/**
 * The values "CU" and "private" reach the URL without being typed, because the form starts from
 * the examples. "private" also serves as a marker that must not turn up in the reported events.
 */
const endpoint = {
  method: 'POST',
  path: '/surfaces/{product}',
  parameters: [
    { name: 'product', in: 'path', required: true, type: 'string', description: '', example: 'CU' },
    { name: 'day', in: 'query', required: false, type: 'string', description: '', example: 'private' },
    { name: 'size', in: 'body', required: true, type: 'integer', description: '' },
  ],
} as unknown as PublishedEndpoint;

/**
 * Emptied through its length before each test, because the listener keeps pushing to this same
 * array.
 */
const reported: unknown[] = [];
const report = (event: Event) => reported.push((event as CustomEvent).detail);
const request = vi.fn<typeof fetch>();

beforeEach(() => {
  sessionStorage.clear();
  reported.length = 0;
  window.addEventListener('quorvane:analytics-event', report);
  vi.stubGlobal('fetch', request.mockReset());
});
afterEach(() => {
  cleanup();
  window.removeEventListener('quorvane:analytics-event', report);
  vi.unstubAllGlobals();
});

const open = () => renderHook(() => useTryIt(endpoint, 'http://api.example')).result;

it('sends the request as it was put together, and reports neither key nor query nor body', async () => {
  // The id is beyond what a JavaScript number holds exactly (about 9 × 10^15). Parsing the body
  // and writing it out again would change its last digits, so the expected answer proves that only
  // the layout was altered.
  request.mockResolvedValue(new Response('{"id":12345678901234567890}'));
  const panel = open();
  act(() => panel.current.changeKey(KEY));
  // The outer blanks must be gone from the sent body, while the long number stays digit for digit.
  act(() => panel.current.setBodyText(' {"size":12345678901234567890} '));
  await act(() => panel.current.send());

  const [url, options] = request.mock.calls[0]!;
  expect(url).toBe('http://api.example/public-api/v1/surfaces/CU?day=private');
  expect(options).toMatchObject({
    method: 'POST',
    credentials: 'omit',
    body: '{"size":12345678901234567890}',
    headers: { Authorization: `Bearer ${KEY}` },
  });
  expect(panel.current.answer).toEqual({ url, status: 200, body: '{\n  "id": 12345678901234567890\n}' });
  // On a 200, send dispatches its success event and then calls maybeTrackPublicApiActivated. The
  // words searched for below come from the key, the query example and the body.
  expect(reported).toHaveLength(2);
  expect(JSON.stringify(reported)).not.toMatch(/secret|private|size/);
});

// Each row spoils one input and leaves the other two valid, so the message can only come from that
// check. A single blank counts as missing for both the path value and the key.
it.each([
  ['请填写所有必填路径参数后再发送。', { path: ' ', key: KEY, body: '{}' }],
  ['请填写 API Key（Bearer）。', { path: 'CU', key: ' ', body: '{}' }],
  ['请求体不是合法 JSON。', { path: 'CU', key: KEY, body: '{' }],
])('says "%s" and sends nothing', async (error, { path, key, body }) => {
  const panel = open();
  act(() => {
    panel.current.setValue('product', path);
    panel.current.changeKey(key);
    panel.current.setBodyText(body);
  });
  await act(() => panel.current.send());
  expect(panel.current.answer).toMatchObject({ error });
  expect(request).not.toHaveBeenCalled();
});

it('tells a lost answer from a refusal', async () => {
  const panel = open();
  act(() => panel.current.changeKey(KEY));
  // A refusal is still an answer: it has a status and, for want of a body, the placeholder text.
  // The rejected fetch further down has an error instead.
  request.mockResolvedValueOnce(new Response(null, { status: 404 }));
  await act(() => panel.current.send());
  expect(panel.current.answer).toMatchObject({ status: 404, body: '（空响应体）' });
  request.mockRejectedValueOnce(new Error('连接中断'));
  await act(() => panel.current.send());
  expect(panel.current.answer?.error).toMatch(/^连接中断。若为跨域限制/);
});
