import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import type { PausedRequest } from './devtools';
import { createPageServer } from './page-server';

const origin = 'https://app.example.invalid';
const service = 'https://service.example';
const folder = mkdtempSync(join(tmpdir(), 'pages-'));
const leads: string[] = [];

const server = createPageServer({
  origin,
  rendererDir: join(folder, 'renderer'),
  serviceOrigins: [service],
  contentPolicy: (html) => `policy for ${html}`,
  isWindow: (frameId) => frameId === 'window',
  answerSync: async (_, call) => `answer to ${call}`,
  onLeadAway: (_, url) => leads.push(url),
});

async function ask(url: string, change: Partial<PausedRequest> = {}, request = {}) {
  const { method, params } = await server.answer({
    requestId: '1',
    frameId: 'window',
    resourceType: 'Fetch',
    ...change,
    request: { url, method: 'GET', headers: {}, ...request },
  });
  const { responseCode, body, responseHeaders } = params as Record<string, unknown>;
  return {
    method,
    responseCode,
    responseHeaders,
    body: body && Buffer.from(String(body), 'base64').toString(),
  };
}

beforeAll(() => {
  mkdirSync(join(folder, 'renderer', 'assets'), { recursive: true });
  writeFileSync(join(folder, 'renderer', 'index.html'), 'entry');
  writeFileSync(join(folder, 'renderer', 'assets', '行情.json'), '{}');
  writeFileSync(join(folder, 'secret.txt'), 'secret');
});
afterAll(() => rmSync(folder, { recursive: true, force: true }));

describe('the private origin', () => {
  it.each([
    ['/', 200, 'entry'],
    ['/index.html?x=1', 200, 'entry'],
    [`/assets/${encodeURIComponent('行情.json')}`, 200, '{}'],
    ['/assets', 404, undefined],
    ['/missing.js', 404, undefined],
    ['/..%2fsecret.txt', 404, undefined],
    ['/assets/..%2f..%2f..%2fsecret.txt', 404, undefined],
    ['/%00', 404, undefined],
    ['/%E0%A4%A', 404, undefined],
  ])('answers %s with %s', async (path, status, body) => {
    expect(await ask(origin + path)).toMatchObject({ responseCode: status, body });
  });

  it('has its files also after another build has replaced them', async () => {
    await server.keepFiles();
    rmSync(join(folder, 'renderer'), { recursive: true });
    expect(await ask(`${origin}/assets/${encodeURIComponent('行情.json')}`)).toMatchObject({ body: '{}' });
    expect(await ask(`${origin}/`)).toMatchObject({ body: 'entry' });
  });

  it('gives its documents their content policy', async () => {
    const policy = { name: 'Content-Security-Policy', value: 'policy for entry' };
    expect((await ask(`${origin}/`)).responseHeaders).toContainEqual(policy);
  });

  it.each([
    ['window', origin, 200],
    ['frame', origin, 403],
    ['window', 'https://plain.quorvane-tarvik.invalid', 403],
    ['window', 'null', 403],
  ])('answers a synchronous request of the %s at %s with %s', async (frameId, from, responseCode) => {
    const post = { method: 'POST', postData: 'call', headers: { Origin: from } };
    const body = responseCode === 200 ? 'answer to call' : undefined;
    expect(await ask(`${origin}/__shell/call`, { frameId }, post)).toMatchObject({ responseCode, body });
  });

  it('lets a window show the app’s own pages only', async () => {
    const document = { resourceType: 'Document' };
    const made = server.publish('<p>made</p>', false);
    expect(await ask(made, document)).toMatchObject({ responseCode: 200, body: '<p>made</p>' });
    server.drop(made);
    for (const url of [made, 'https://elsewhere.example/', `${origin}/assets/page.html`]) {
      expect(await ask(url, document)).toMatchObject({ method: 'Fetch.failRequest' });
      expect(leads.at(-1)).toBe(url);
    }
    const inFrame = { ...document, frameId: 'frame' };
    expect(await ask('https://elsewhere.example/', inFrame)).toMatchObject({
      method: 'Fetch.continueRequest',
    });
  });
});

it('speaks for the configured service, and only to the app’s pages', async () => {
  const response = {
    responseStatusCode: 200,
    responseHeaders: [
      { name: 'X-Total', value: '3' },
      { name: 'access-control-allow-origin', value: '*' },
    ],
  };
  const own = { headers: { Origin: origin } };
  const opened = await ask(`${service}/api`, response, own);
  expect(opened.responseHeaders).toEqual([
    { name: 'X-Total', value: '3' },
    { name: 'Access-Control-Allow-Origin', value: origin },
    { name: 'Access-Control-Allow-Credentials', value: 'true' },
    { name: 'Access-Control-Expose-Headers', value: 'X-Total' },
  ]);
  const foreign = { headers: { Origin: 'https://elsewhere.example' } };
  expect((await ask(`${service}/api`, response, foreign)).responseHeaders).toBeUndefined();
  expect((await ask('https://elsewhere.example/api', response, own)).responseHeaders).toBeUndefined();
});
