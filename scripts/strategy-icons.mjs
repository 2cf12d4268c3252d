// Draws the icons of the strategy menu anew, after a change of the templates: npm run strategy-icons
//
// Each is what the strategy is worth at the expiry of its nearest month, by the price of the underlying. Colours are
// those of the page that shows it, so the files hold style variables and no ids: many of them stand on one page.

import { mkdir, rm, writeFile } from 'node:fs/promises';
import { setUp } from './setup.mjs';

const FOLDER = new URL('../public/shared-static/strategy/icons/', import.meta.url);
const WIDTH = 160;
const HEIGHT = 72;
const MARGIN = 6;
const ZERO = HEIGHT / 2;
const POINTS = 80;
/** In strikes: how far the price usually goes, and how much of its time value an option of a farther month has left. */
const USUAL_MOVE = 2.5;
const TIME_VALUE = 2;

setUp();
// Vite may have been installed a moment ago.
const { createServer } = await import('vite');
const vite = await createServer({
  server: { middlewareMode: true, watch: null },
  appType: 'custom',
  logLevel: 'error',
});
try {
  const { strategyRegistries } = await vite.ssrLoadModule('@/strategy-core/definitions/catalog');
  await rm(FOLDER, { recursive: true, force: true });
  await mkdir(FOLDER, { recursive: true });
  const drawn = strategyRegistries.filter(([, { tag }]) => tag);
  for (const [{ template }, { tag }] of drawn) {
    await writeFile(new URL(`${tag}.svg`, FOLDER), `${draw(template.items)}\n`);
  }
  console.log(`${drawn.length} icons`);
} finally {
  await vite.close();
}

function draw(items) {
  const reach = Math.max(...items.map(({ steps = 0 }) => Math.abs(steps))) + 4;
  const prices = Array.from({ length: POINTS + 1 }, (_, index) => (index / POINTS) * 2 * reach - reach);
  const worth = prices.map((price) => getWorth(items, price));
  // It costs what it is worth on average.
  const chances = prices.map((price) => Math.exp(-((price / USUAL_MOVE) ** 2) / 2));
  const cost = sum(worth.map((value, index) => value * chances[index])) / sum(chances);
  const most = Math.max(...worth.map((value) => Math.abs(value - cost)));
  const points = withCrossings(worth.map((value, index) => [index / POINTS, (value - cost) / most]));
  const curves = [
    ['var(--zent-red)', points.map(([x, profit]) => [x, profit, profit >= 0])],
    ['var(--zent-green)', points.map(([x, profit]) => [x, profit, profit <= 0])],
  ].map(([color, parts]) => {
    const line = parts.map(([x, profit, isShown], at) => {
      if (!isShown) return '';
      return `${parts[at - 1]?.[2] ? 'L' : 'M'}${write(x * WIDTH)} ${write(ZERO - profit * (ZERO - MARGIN))}`;
    });
    const area = line.map((text, at) => {
      const x = write(parts[at][0] * WIDTH);
      const isFirst = text.startsWith('M');
      const isLast = text && !line[at + 1]?.startsWith('L');
      return `${isFirst ? `M${x} ${ZERO}L${text.slice(1)}` : text}${isLast ? `L${x} ${ZERO}Z` : ''}`;
    });
    return (
      `<path d="${area.join('')}" fill="${color}" fill-opacity=".16"/>` +
      `<path d="${line.join('')}" stroke="${color}" stroke-width="2" stroke-linejoin="round"/>`
    );
  });
  const axis = `<path d="M0 ${ZERO}H${WIDTH}" stroke="currentColor" stroke-opacity=".3"/>`;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${WIDTH} ${HEIGHT}" fill="none">${axis}${curves.join('')}</svg>`;
}

/** The colour changes where there is neither gain nor loss. */
function withCrossings(points) {
  return points.flatMap(([x, profit], at) => {
    const [nextX, next] = points[at + 1] ?? [x, profit];
    const part = profit / (profit - next);
    return profit * next < 0
      ? [
          [x, profit],
          [x + (nextX - x) * part, 0],
        ]
      : [[x, profit]];
  });
}

/** At the expiry of the nearest month, with the price that many strikes above today's. */
function getWorth(items, price) {
  const nearest = Math.min(...items.map(({ desiredDTE = Infinity }) => desiredDTE));
  return sum(
    items.map(({ quantity, steps, type, desiredDTE }) => {
      if (steps === undefined) return quantity * price;
      const inside = (price - steps) * (type === 1 ? 1 : -1);
      const left = desiredDTE > nearest ? TIME_VALUE : 0;
      return (quantity * (inside + Math.hypot(inside, left))) / 2;
    }),
  );
}

function sum(values) {
  return values.reduce((total, value) => total + value, 0);
}

function write(value) {
  return String(Math.round(value * 10) / 10);
}
