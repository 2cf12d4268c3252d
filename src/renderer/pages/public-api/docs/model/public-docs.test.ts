import { describe, expect, it, vi } from 'vitest';
import { SERVICE_SETTINGS_GLOBAL } from '@/bridge';
import type { OpenApiDocument } from '@/http/public-api/public-api-contract';
import { buildDocsPageMarkdown } from '../markdown';
import { pageOfToken, selectedKeyToHash } from './page-tokens';
import { createPublicDocs } from './public-docs';
import { rewriteDocsHost } from './rest-paths';

const ORIGIN = 'http://api.example';

const document = {
  openapi: '3.1.0',
  info: { title: '', version: '' },
  tags: [{ name: 'volatility', description: '波动率' }],
  paths: {
    '/a/b': { get: { operationId: 'ab', summary: 'AB', tags: ['volatility'] } },
    '/b': {
      parameters: {},
      post: {
        operationId: 'b',
        tags: ['other'],
        parameters: [
          { name: 'x', in: 'query', example: 'a|b' },
          { name: 'p', in: 'path', required: false },
        ],
        requestBody: {
          content: {
            'application/json': { schema: { properties: { x: { type: 'array' } }, required: ['x'] } },
          },
        },
        responses: { 200: { content: { 'application/json': { example: [1] } } } },
        'x-zent': { rate_limit_per_minute: 0, data_fields: [{ name: 'document' }] },
      },
      delete: { operationId: 'endB' },
    },
  },
} as unknown as OpenApiDocument;

const docs = createPublicDocs(ORIGIN, document, {
  default_daily_quota: 0,
  auth_header: '',
  endpoints: [
    { method: 'GET', path: '/openapi/v1/a/b', route_key: 'by-path', rate_limit_per_minute: 7 },
    {
      method: 'get',
      path: '/elsewhere',
      operation_id: 'b',
      title: 'B',
      rate_limit_per_minute: 9,
      data_fields: [{ path: 'data.path', name: 'name' }],
      parameters: [
        { name: 'x', in: 'body', required: false, type: 'string', description: 'second' },
        { name: 'y', in: 'body', required: false, description: 'a | b' },
      ],
    },
  ],
});

describe('the documentation', () => {
  it('joins what the document and the console say of an endpoint', () => {
    const [first, second] = docs.endpoints;
    expect(first).toMatchObject({ method: 'GET', routeKey: 'by-path', rateLimit: 7, responseExample: {} });
    expect(second).toMatchObject({ method: 'POST', title: 'B', rateLimit: 0, responseExample: {} });
    expect(second?.responseFields).toMatchObject([{ name: 'data.path' }]);
    expect(second?.parameters.map(({ name, in: place, required }) => [name, place, required])).toEqual([
      ['x', 'query', false],
      ['p', 'path', true],
      ['x', 'body', true],
      ['y', 'body', false],
    ]);
  });

  it('keeps its own words where the console has none', () => {
    expect(docs.guide.default_daily_quota).toBe(5000);
    expect(docs.guide.auth_header).toBe('Authorization: Bearer <api_key>');
    expect(docs.sources).toHaveLength(7);
  });

  it.each([
    ['rest', 'guide'],
    ['mcp:anything', 'mcp'],
    ['mqtt:dataview', 'mqtt:dataview'],
    ['rest:/b', 'rest:1'],
    ['rest:/public-api/v1/a/b', 'rest:0'],
    ['rest:group:volatility', 'rest:0'],
    ['rest:group:none', 'guide'],
    ['toString', undefined],
  ])('finds the page of the token %s', (token, key) => {
    expect(pageOfToken(token, docs.endpoints)?.key).toBe(key);
  });

  it('waits for the endpoints before it names one, and names it back', () => {
    expect(pageOfToken('rest:/b')).toBeUndefined();
    expect(selectedKeyToHash('rest:1', docs.endpoints)).toBe('rest:/b');
    expect(selectedKeyToHash('rest:9', docs.endpoints)).toBeUndefined();
  });

  it('has an address for each endpoint, also for two methods of one path', () => {
    const keys = docs.endpoints.map((_, index) => `rest:${index}`);
    const tokens = keys.map((key) => selectedKeyToHash(key, docs.endpoints) ?? '');
    expect(tokens.map((token) => pageOfToken(token, docs.endpoints)?.key)).toEqual(keys);
  });

  it('leads examples to the API, also where it is another port of the web host', () => {
    vi.stubGlobal(SERVICE_SETTINGS_GLOBAL, { webOrigin: 'https://web.example' });
    const own = 'curl "https://web.example:8443/public-api/v1/b"';
    for (const example of [own, 'curl "https://web.example/openapi/v1/b"'])
      expect(rewriteDocsHost(example, 'https://web.example:8443')).toBe(own);
    vi.unstubAllGlobals();
  });

  it('writes a page as Markdown whose tables hold', () => {
    const text = buildDocsPageMarkdown('rest:1', docs);
    expect(text).toMatch(
      /^# B\n\nPOST http:\/\/api\.example\/public-api\/v1\/b\n\n## 限流\n\n每分钟最多 0 次/,
    );
    expect(text).toContain('| y | 请求体 | string | 否 | a \\| b |');
    expect(buildDocsPageMarkdown('rest:group:volatility', docs)).toBe('');
  });
});
