import { describe, expect, it } from 'vitest';
import type { OpenApiDocument } from '@/http/public-api/public-api-contract';
import { ACCESS_REST_DEMO_SCRIPT, DEMO_LINES, delayAfter, demoTextOf } from './access/demo-script';
import { fluidSize } from './hero/fluid-canvas';
import { HERO_AU_ATMV, HERO_AU_RV22, heroSeriesToPath } from './hero/sample-data';
import { countRestGroups } from './rest-menu';
import { countedValue } from './why/use-count-up';

describe('the landing page', () => {
  it('counts operations under their first tag', () => {
    const document = {
      tags: [{ name: 'a', description: ' ' }, { name: 'b', description: 'B' }, { name: 'c' }],
      paths: {
        '/x': { get: { tags: ['a', 'b'] }, POST: { tags: ['a'] }, parameters: [] },
        '/y': { get: { tags: ['b'] }, delete: { tags: ['b'] }, put: {} },
      },
    } as unknown as OpenApiDocument;
    expect(countRestGroups(document)).toEqual([
      { key: 'a', title: 'a', count: 1 },
      { key: 'b', title: 'B', count: 2 },
    ]);
  });

  it('types its sample line by line, with pauses after the request and the empty line', () => {
    const delays = Array.from({ length: DEMO_LINES + 1 }, (_, lines) => delayAfter(lines, true));
    expect(delays).toEqual([400, 160, 520, 520, ...Array(8).fill(160), 5160]);
    expect(demoTextOf(DEMO_LINES)).toBe(ACCESS_REST_DEMO_SCRIPT);
  });

  it.each([
    [1280, 720, 1, 1280, 720],
    [1920, 1080, 1, 1333, 750],
    [3840, 2160, 2, 1333, 750],
  ])('draws %d × %d at ratio %d with %d × %d pixels', (width, height, ratio, drawnWidth, drawnHeight) => {
    expect(fluidSize(width, height, ratio)).toMatchObject({ drawnWidth, drawnHeight });
  });

  it('never counts from below zero', () => {
    expect([-8, 0, 450, 900, 2000].map((elapsed) => countedValue(55, elapsed))).toEqual([0, 0, 48, 55, 55]);
  });

  it('draws sample lines within their field', () => {
    expect(heroSeriesToPath([10, 70], [640, 120], [10, 70])).toBe('M4.0 116.0 L636.0 4.0');
    const range = (values: number[]) => [values.length, Math.min(...values), Math.max(...values)];
    expect(range(HERO_AU_ATMV)).toEqual([121, 17.19, 56.19]);
    expect(range(HERO_AU_RV22)).toEqual([121, 12.33, 69.7]);
  });
});
