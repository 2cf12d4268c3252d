/*
 * Measures how much main-thread time the strategy builder needs for each mouse step while a leg or
 * a slider is dragged. It signs in, fixes the window size, opens the builder and repeats the drags
 * in both views. Every drag goes through the same routine, which reads the browser's counters
 * around each step and yields three figures.
 */
import type { Locator, Page } from 'playwright-core';
import { signIn } from '../../../e2e/terminal';
import { type Figure, median } from '../measure';
import { goTo, withTerminal } from '../with-terminal';

const SIZE = { width: 1920, height: 1080, deviceScaleFactor: 1, mobile: false };
const STRIKES = 20;
/** Of a slider. */
const STEPS = 40;

/** A leg of an iron condor over the ruler, and the sliders, with the chart and with the table. */
export const benchBuilder = (): Promise<Figure[]> =>
  withTerminal(async (page) => {
    await signIn(page);
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('Emulation.setDeviceMetricsOverride', SIZE);
    // Waits until the first page after sign-in shows its table before moving on to the builder.
    await page.locator('[data-slot="sticky-table"]').waitFor();
    await goTo(page, '#/strategy/builder?symbol=IF2606&definitionId=45');
    const figures: Figure[] = [];
    for (const view of ['图表', '表格']) {
      await page.getByRole('button', { name: view, exact: true }).click();
      figures.push(...(await dragLeg(page, view)));
      // The date slider is dragged in the chart view only.
      const sliders = ['标的范围', '隐波乘数', ...(view === '图表' ? ['日期'] : [])];
      for (const slider of sliders) figures.push(...(await dragSlider(page, slider, view)));
    }
    return figures;
  });

async function dragLeg(page: Page, view: string): Promise<Figure[]> {
  const from = await middleOf(page.locator('button', { hasText: /^\d+C/ }).first());
  const strikes = await page.getByRole('button', { name: /^在行权价/ }).all();
  // Distances from the leg's middle, in the order of the page. From -120, -80, -40, 0 and 40 the
  // steps become -40, -80, -120: nearest first, at most `STRIKES` of them. The limit of -1 leaves
  // out the leg's own strike even if the middles differ by a fraction of a pixel.
  const places = await Promise.all(strikes.map(async (strike) => (await middleOf(strike)).x - from.x));
  // Towards the lower strikes, where there are more of them.
  const steps = places
    .filter((place) => place < -1)
    .slice(-STRIKES)
    .toReversed();
  return drag(page, `leg over each of ${steps.length} strikes, ${view}`, from, steps);
}

async function dragSlider(page: Page, name: string, view: string): Promise<Figure[]> {
  const from = await middleOf(page.getByRole('slider', { name }));
  // Moves 6 pixels at a time, from 6 up to 240.
  const steps = Array.from({ length: STEPS }, (_, index) => (index + 1) * 6);
  return drag(page, `${name}, ${view}`, from, steps);
}

async function middleOf(target: Locator) {
  await target.waitFor();
  // The box is null for an element that is not visible, so the wait above has to come first.
  const { x, y, width, height } = (await target.boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

/** There and back, one step in each frame. */
async function drag(page: Page, what: string, from: { x: number; y: number }, steps: number[]) {
  const devtools = await page.context().newCDPSession(page);
  // Counts the time the thread was really running, so that waiting for the next frame does not
  // enter the figures.
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  const read = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    // The counters are in seconds. A missing one becomes NaN, which shows in the result, where 0
    // would look like a very good figure.
    const of = (wanted: string) => 1000 * (metrics.find(({ name }) => name === wanted)?.value ?? Number.NaN);
    return { script: of('ScriptDuration'), all: of('TaskDuration') };
  };
  await page.mouse.move(from.x, from.y);
  await page.mouse.down();
  const taken: { script: number; all: number }[] = [];
  // The farthest step comes twice in a row, at the turn. Twenty strikes give 40 samples.
  for (const step of [...steps, ...steps.toReversed()]) {
    const before = await read();
    await page.mouse.move(from.x + step, from.y);
    // The timeout is set within the frame's callback and runs after it, which lets layout and
    // painting of this step happen before the counters are read again.
    await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve))));
    const after = await read();
    // The counters only grow, so a step's share is the difference between the two readings.
    taken.push({ script: after.script - before.script, all: after.all - before.all });
  }
  await page.mouse.up();
  await devtools.detach();
  const scripts = taken.map(({ script }) => script);
  // The median stands for the usual step and the maximum for the worst. The indented names belong
  // to the line above them.
  return [
    { name: `Script for a step: ${what}`, value: median(scripts), unit: 'ms' },
    { name: `  at most`, value: Math.max(...scripts), unit: 'ms' },
    { name: `  with layout and painting`, value: median(taken.map(({ all }) => all)), unit: 'ms' },
  ];
}
