// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { buildTheme, PAGE_PALETTE } from './chart-theme';
import { mergeTheme } from './merge-theme';
import { resolveCanvasThemeVariables } from './resolve-variables';

/**
 * Strings of the palette that begin with var or color-mix become #010203 first; the last test
 * expects that value in the members it doesn't override.
 */
const plain = mergeTheme(
  buildTheme(JSON.parse(JSON.stringify(PAGE_PALETTE).replace(/"(?:var|color-mix)[^"]*"/g, '"#010203"'))),
);

function resolve(color: string, variables: Record<string, string>): string {
  const element = document.createElement('div');
  // Answers for the probe too, but without a color, so a case must end in text that culori can
  // parse and never gets as far as mix.
  vi.stubGlobal('getComputedStyle', () => ({ getPropertyValue: (name: string) => variables[name] ?? '' }));
  return resolveCanvasThemeVariables(mergeTheme(plain, { text: { muted: color } }), element).text.muted;
}

// In the second case --a is empty, so its fallback is taken: --b leads to --c, and the alpha of
// 0.5 ends as 80. The last has no variable and comes back unchanged.
test.each([
  ['var(--a)', { '--a': ' #ff8000 ' }, '#ff8000'],
  ['var(--a, var(--b, red))', { '--b': 'var(--c)', '--c': 'rgb(0 0 255 / 0.5)' }, '#0000ff80'],
  ['var(--a, var(--b, red))', {}, '#ff0000'],
  ['rgb(var(--a) var(--a) 0)', { '--a': '255' }, '#ffff00'],
  ['#123', {}, '#123'],
])('%s becomes a plain colour', (color, variables, expected) => {
  expect(resolve(color, variables as Record<string, string>)).toBe(expected);
});

// In turn: neither value nor fallback, a circle, a bracket that never closes, and a name without
// its two dashes.
test.each([
  ['var(--a)', {}],
  ['var(--a)', { '--a': 'var(--b)', '--b': 'var(--a)' }],
  ['var(--a', { '--a': 'red' }],
  ['var(a)', { a: 'red' }],
])('%s with %j names the colour that cannot be read', (color, variables) => {
  expect(() => resolve(color, variables as Record<string, string>)).toThrow('at text.muted');
});

test('some colours replace others, and lists are replaced as a whole', () => {
  const theme = mergeTheme(plain, { series: { up: { body: 'red' }, comparison: ['blue'] } });
  expect(theme.series.up).toEqual({ body: 'red', border: '#010203', wick: '#010203' });
  expect([theme.series.comparison, plain.series.up.body]).toEqual([['blue'], '#010203']);
  expect(() => mergeTheme(plain, { series: { up: { middle: 'red' } } } as never)).toThrow(
    'theme.colors.series.up.middle',
  );
});
