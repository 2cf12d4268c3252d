import { execFileSync } from 'node:child_process';
import { describe, expect, it } from 'vitest';
import type { PublishedEndpoint } from '../model/published-endpoints';
import { buildCurl, buildRequestUrl, initialBodyText, initialParamValues } from './request-parameters';

/**
 * Parameters are required unless a test overrides it, because the required ones are what
 * initialBodyText fills in without an example.
 */
const parameter = (name: string, place: string, type = 'string', example?: unknown, description = '') => ({
  name,
  in: place,
  type,
  description,
  required: true,
  example,
});
/**
 * The cast is needed since only the path and the parameters are given; a function that reads more
 * of an endpoint would find undefined.
 */
const endpointWith = (...parameters: ReturnType<typeof parameter>[]) =>
  ({ path: '/a/{exp}/b', parameters }) as unknown as PublishedEndpoint;

describe('a request to try', () => {
  it('begins with the last 24 hours on the exchanges’ clock, and with examples', () => {
    // Months count from 0, so this is 18 March, 16:05:09 UTC. Eight hours ahead that is 00:05:09
    // on 19 March, which is expected as `to`; `from` lies 24 hours before.
    const now = Date.UTC(2026, 2, 18, 16, 5, 9);
    const values = initialParamValues(
      endpointWith(
        parameter('from', 'query', 'integer'),
        parameter('to', 'query', 'string', undefined, 'YYYY-MM-DD HH:mm:ss'),
        parameter('products', 'query', 'array', ['IF', 'IO']),
        parameter('exp', 'path', 'string', 202609),
      ),
      now,
    );
    // `from` counts as a time because of its integer type, `to` because its description names
    // HH:mm:ss.
    expect(values).toEqual({
      from: '2026-03-18 00:05:09',
      to: '2026-03-19 00:05:09',
      products: 'IF,IO',
      exp: '202609',
    });
  });

  it('has a body of examples and of what else is required', () => {
    const optional = { ...parameter('page', 'body', 'integer'), required: false };
    const body = initialBodyText(
      endpointWith(
        parameter('codes', 'body', 'array'),
        parameter('filter', 'body', 'object', '{"a": 1}'),
        parameter('text', 'body', 'string', '{half'),
        optional,
      ),
    );
    // `codes` has no example and becomes an empty list, the text of `filter` is parsed, '{half'
    // stays text because its brace is never closed, and the optional `page` is absent.
    expect(JSON.parse(body)).toEqual({ codes: [], filter: { a: 1 }, text: '{half' });
  });

  it('puts values into path and query', () => {
    const endpoint = endpointWith(
      parameter('exp', 'path'),
      parameter('to', 'query'),
      parameter('x', 'header'),
    );
    // '$&' would bring back the matched "{exp}" if the value were given to replace as a plain
    // string. The slash must be encoded, or it would split the path.
    const url = buildRequestUrl(endpoint, 'http://h', { exp: '2/6 $&', to: '2026-03-18 10:00', x: 'no' });
    // A space becomes %20 in the path but + in the query, as the two are encoded by different
    // means.
    expect(url).toBe('http://h/public-api/v1/a/2%2F6%20%24%26/b?to=2026-03-18+10%3A00');
  });

  it('comes through a real shell unchanged', () => {
    const url = 'http://h/$(whoami)/`id`?a="b"\'c\'';
    const body = `{"a": "it's $HOME"}`;
    // A shell function named curl takes the place of the program and prints each argument on its
    // own line, so nothing is sent and the output shows exactly how the shell split the command.
    const script = `curl() { printf '%s\\n' "$@"; }\n${buildCurl(url, 'POST', "k'1", body)}`;
    expect(execFileSync('sh', ['-c', script], { encoding: 'utf8' }).trimEnd().split('\n')).toEqual([
      '-X',
      'POST',
      url,
      '-H',
      "Authorization: Bearer k'1",
      '-H',
      'Accept: application/json',
      '-H',
      'Content-Type: application/json',
      '-d',
      body,
    ]);
  });
});
