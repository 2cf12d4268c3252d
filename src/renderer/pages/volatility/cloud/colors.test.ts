/*
 * Tests the colour functions against the real style sheet, read as text, so no browser is needed
 * to resolve the variables. One test sweeps values through three themes and asks for readable
 * contrast; the others pin exact colours, opacities and frames for dark and light.
 */
import { readFileSync } from 'node:fs';
import { wcagContrast } from 'culori';
import { describe, expect, it } from 'vitest';
import type { CellLook } from '@/ui/rgb';
import {
  diffOpacity,
  getCellBorderStyle,
  getCellColor,
  getCtnBorderStyle,
  getCtnColor,
  getSignColor,
  readCloudColors,
} from './colors';

/**
 * The path is relative, so the tests must run from the root of the project.
 */
const STYLES = readFileSync('src/ui/theme.css', 'utf8');

/** The variables of a theme as its block of the style sheet says, those that stand for others resolved. */
function themeReader(theme: string): (name: string) => string {
  // The block ends at the first closing brace that starts a line; indented braces inside do not
  // cut it short.
  const block = STYLES.slice(STYLES.indexOf(`\n.${theme} {`)).split('\n}', 1)[0] ?? '';
  const values = new Map(
    [...block.matchAll(/(--[\w-]+): ([^;]+);/g)].map(([, name, value]) => [name, value]),
  );
  // Follows references until a plain value is reached: var(--card) is cut to --card and looked up
  // again. This handles references without a fallback value.
  const read = (name: string): string => {
    const value = values.get(name) ?? '';
    return value.startsWith('var(') ? read(value.slice(4, -1)) : value;
  };
  return read;
}

const THEMES = ['dark', 'light', 'claude'].map((theme) => ({ theme, read: themeReader(theme) }));

describe.each(THEMES)('in the $theme theme', ({ read }) => {
  const colors = readCloudColors(read);

  const contrastOf = ({ color, backgroundColor }: CellLook) => wcagContrast(color, backgroundColor);

  it('every number can be read', () => {
    // From -6 to 6 in steps of 0.05, so 0 and both sides of the full colour at 5 points are
    // covered.
    const points = Array.from({ length: 241 }, (_, index) => (index - 120) / 20);
    const cells = points.flatMap((point) => [
      getCellColor(point, 'diff', 0, true, colors),
      getCellColor(20 + point, 'tday', 20, true, colors),
      getCellColor(point, 'diff', 0, false, colors),
      getCtnColor(point / 100, colors),
      { color: getSignColor(point, colors), backgroundColor: read('--muted') },
    ]);
    // 4.5 is the WCAG AA minimum for text of normal size; the worst cell decides.
    expect(Math.min(...cells.map(contrastOf))).toBeGreaterThanOrEqual(4.5);
  });
});

const dark = readCloudColors(themeReader('dark'));
const light = readCloudColors(themeReader('light'));

it('colours today by the distance to the average of the product', () => {
  // With an average of 20, 17.5 lies half way down: hue 60 + 30 = 90, lightness 0.38 + 0.07 =
  // 0.45. 40 is clamped to the same red as 25.
  const ground = (value: number) => getCellColor(value, 'tday', 20, true, dark).backgroundColor;
  expect([ground(20), ground(17.5), ground(25), ground(40), ground(10)]).toEqual([
    'rgb(237 237 29)', // hsl(60 85% 52%)
    'rgb(115 212 17)', // hsl(90 85% 45%)
    'rgb(179 15 15)', // hsl(0 85% 38%)
    'rgb(179 15 15)',
    'rgb(15 179 15)', // hsl(120 85% 38%)
  ]);
});

// On light, 0.2 / 5 = 0.04 is raised to the floor of 0.1. From 5 points on, both grounds stay at
// their ceilings.
it.each([
  [0.2, 0.1, 0.219],
  [2.5, 0.5, 0.408],
  [-5, 0.9, 0.55],
  [12, 0.9, 0.55],
])('colours a change of %d points', (value, onLight, onDark) => {
  expect(diffOpacity(value, false)).toBeCloseTo(onLight, 3);
  expect(diffOpacity(value, true)).toBeCloseTo(onDark, 3);
});

it('colours products on the small map by their change', () => {
  expect(getCtnColor(0.025, light)).toMatchObject({ backgroundColor: 'rgb(238 100 100)' });
  expect(getCtnColor(0.08, light)).toEqual({ backgroundColor: 'rgb(220 0 0)', color: 'rgb(255 255 255)' });
  expect(getCtnColor(0, light).backgroundColor).toBe('rgb(233 237 243)');
});

it('frames what moves: rising volatilities blue, rising prices red', () => {
  const red = 'rgb(217 45 69)';
  const blue = 'rgb(47 98 240)';
  // 0.05 is under the threshold of 0.1; 0.25 / 0.1 gives 2.5; -1 would give 10 and is capped at 4.
  expect([0.05, 0.25, -1, null].map((speed) => getCellBorderStyle(speed, light))).toEqual([
    undefined,
    { width: 2.5, color: blue },
    { width: 4, color: red },
    undefined,
  ]);
  // At full width the dark opacity is 0.25 + 0.4 = 0.65.
  expect(getCellBorderStyle(1, dark)?.color).toBe('rgb(76 157 255 / 0.65)');
  expect([0.15, -0.6, 0, null].map((momentum) => getCtnBorderStyle(momentum, light))).toEqual([
    { width: 1.5, color: red },
    { width: 4, color: blue },
    undefined,
    undefined,
  ]);
});
