/*
 * Checks the colours of the cloud against the real style sheet, not against invented values. A
 * small reader takes each theme's variables out of the CSS and feeds them to readCloudColors, just
 * as a page would. The first suite measures the contrast of ink and ground in every listed theme;
 * the later tests pin single colours and opacities by number.
 */
import { readFileSync } from 'node:fs';
import { parse, type Rgb, wcagContrast } from 'culori';
import { describe, expect, it } from 'vitest';
import {
  type CellLook,
  diffOpacity,
  getCellBorder,
  getCellColor,
  getCtnBorder,
  getCtnColor,
  getSkewColor,
  readCloudColors,
} from './colors';

/**
 * The path counts from the working directory, so the tests must run from the root of the project.
 */
const STYLES = readFileSync('src/ui/theme.css', 'utf8');

/** The variables of a theme as its block of the style sheet says, those that stand for others resolved. */
function themeReader(theme: string): (name: string) => string {
  // Starts at a selector that opens a line and ends at the first closing brace that does, so the
  // block may hold indented braces but must not itself be indented.
  const block = STYLES.slice(STYLES.indexOf(`\n.${theme} {`)).split('\n}', 1)[0] ?? '';
  const values = new Map(
    [...block.matchAll(/(--[\w-]+): ([^;]+);/g)].map(([, name, value]) => [name, value]),
  );
  const read = (name: string): string => {
    const value = values.get(name) ?? '';
    // Follows a plain reference through any number of steps: var(--x) is read as --x. A reference
    // with a fallback value would not be found under its name.
    return value.startsWith('var(') ? read(value.slice(4, -1)) : value;
  };
  return read;
}

const THEMES = ['dark', 'light', 'claude'].map((theme) => ({ theme, read: themeReader(theme) }));

describe.each(THEMES)('in the $theme theme', ({ read }) => {
  const colors = readCloudColors(read);

  const channels = ['r', 'g', 'b'] as const;
  const variable = /^var\((.+)\)$/;
  const mixture = /^color-mix\(in srgb, (.+) (\d+)%, (.+)\)$/;
  /** A colour as the page shows it. */
  function shown(color = ''): Rgb {
    // Takes a mixture apart and resolves both sides by the same function, so either may be a
    // variable or another mixture.
    const [, strong, percent, weak] = mixture.exec(color) ?? [];
    // No percentage means a single colour, either a variable to look up or a value to parse as it
    // stands.
    if (!percent) return parse(color.replace(variable, (_, name) => read(name))) as Rgb;
    const [one, other] = [shown(strong), shown(weak)];
    const part = Number(percent) / 100;
    const mixed = channels.map((channel) => [channel, one[channel] * part + other[channel] * (1 - part)]);
    return { mode: 'rgb', ...Object.fromEntries(mixed) };
  }
  const contrastOf = ({ color, backgroundColor }: CellLook) =>
    wcagContrast(shown(color), shown(backgroundColor));

  it('every number can be read', () => {
    // From -6 to 6 in steps of 0.05, so the scales are tested beyond their full colour at 5 points
    // as well.
    const points = Array.from({ length: 241 }, (_, index) => (index - 120) / 20);
    const cells = points.flatMap((point) => [
      getCellColor(point, 'diff', 0, true, colors),
      getCellColor(20 + point, 'tday', 20, true, colors),
      getCellColor(point, 'diff', 0, false, colors),
      getCtnColor(point / 100, colors),
      { color: getSkewColor(point), backgroundColor: 'var(--card)' },
    ]);
    // The worst cell decides, and 4.5 is the same limit by which the ink is chosen.
    expect(Math.min(...cells.map(contrastOf))).toBeGreaterThanOrEqual(4.5);
  });
});

const dark = readCloudColors(themeReader('dark'));
const light = readCloudColors(themeReader('light'));

it('colours today by the distance to the average of the product', () => {
  const ground = (value: number) => getCellColor(value, 'tday', 20, true, dark).backgroundColor;
  // With an average of 20, 17.5 lies half of the 5 points below: hue 60 + 30 = 90 and lightness
  // 0.38 + 0.07 = 0.45. 40 is capped and looks like 25.
  expect([ground(20), ground(17.5), ground(25), ground(40), ground(10)]).toEqual([
    'rgb(237 237 29)', // hsl(60 85% 52%)
    'rgb(115 212 17)', // hsl(90 85% 45%)
    'rgb(179 15 15)', // hsl(0 85% 38%)
    'rgb(179 15 15)',
    'rgb(15 179 15)', // hsl(120 85% 38%)
  ]);
});

it.each([
  [0.2, 0.1, 0.219],
  [2.5, 0.5, 0.408],
  [-5, 0.9, 0.55],
  [12, 0.9, 0.55],
])('colours a change of %d points', (value, onLight, onDark) => {
  // 0.2 of 5 points is 0.04, which the light scale lifts to its least opacity of 0.1; 12 points
  // are held at 0.9.
  expect(diffOpacity(value, false)).toBeCloseTo(onLight, 3);
  // The dark scale starts at 0.18 and bends: 2.5 points give 0.18 + 0.37 × 0.5 ** 0.7, about
  // 0.408.
  expect(diffOpacity(value, true)).toBeCloseTo(onDark, 3);
});

it('colours products on the small map by their change', () => {
  // 0.025 is half of the full change of 0.05, so the ground lies midway between the two map
  // colours.
  expect(getCtnColor(0.025, light)).toMatchObject({ backgroundColor: 'rgb(238 100 100)' });
  // Beyond the full change the strongest colour stays, here with white ink.
  expect(getCtnColor(0.08, light)).toEqual({ backgroundColor: 'rgb(220 0 0)', color: 'rgb(255 255 255)' });
  expect([null, 0].map((ctn) => getCtnColor(ctn, light).backgroundColor)).toEqual([
    'var(--muted)',
    'var(--muted)',
  ]);
});

it('frames what moves: rising volatilities blue, rising prices red', () => {
  expect([0.05, 0.25, -1, null].map((speed) => getCellBorder(speed, false))).toEqual([
    undefined,
    'inset 0 0 0 2.5px var(--zent-border-blue)',
    'inset 0 0 0 4px var(--zent-border-red)',
    undefined,
  ]);
  expect([0.15, -0.6, 0, null].map(getCtnBorder)).toEqual([
    'inset 0 0 0 1.5px var(--zent-border-red)',
    'inset 0 0 0 4px var(--zent-border-blue)',
    undefined,
    undefined,
  ]);
});
