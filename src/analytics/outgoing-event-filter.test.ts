/*
 * Tables of inputs and expected results fix which exceptions are dropped as noise and how
 * addresses are shortened.
 */
import { describe, expect, it } from 'vitest';
import { filterOutgoingEvent } from './outgoing-event-filter';
import { stripSensitiveUrlParams } from './url-params';

describe('outgoing events', () => {
  it.each([
    ['Error', 'ResizeObserver loop limit exceeded', false],
    ['', 'Script error.', false],
    ['Script error', undefined, false],
    ['', 'Script error in line 3', true],
    ['ChunkLoadError', '', false],
    ['ChunkLoadError', 'of another kind', true],
    ['Error', 'Loading CSS chunk pages/a-1.b failed', false],
    ['SecurityError', `Permission denied to access property "unlock"`, false],
    ['TypeError', 'x is not a function', true],
  ])('exception %s %s: sent %s', (type, value, sent) => {
    // Type and value are joined before matching, so `ChunkLoadError` is dropped only when no other
    // text follows it.
    const listed = { event: '$exception', properties: { $exception_list: [{ type, value }] } };
    expect(filterOutgoingEvent(listed) !== null).toBe(sent);
  });

  // The second address must come back untouched: parsing and rewriting it would add a slash after
  // the host.
  it.each([
    ['https://a.b/x?port=1&token=2&c=3#/d', 'https://a.b/x?c=3#/d'],
    ['https://a.b?c=%7e&d', 'https://a.b?c=%7e&d'],
    ['no address ?token=1', 'no address ?token=1'],
  ])('address %s goes out as %s', (url, expected) => expect(stripSensitiveUrlParams(url)).toBe(expected));
});
