import type { CDPSession, Page } from 'playwright-core';
import { signIn, startTerminal } from '../../../e2e/terminal';
import type { Figure } from '../measure';

const ROUNDS = 30;
const LETTERS = 'cmasrl';

/** Tells, for the next letter, how long ago "/" and the letter itself were pressed when the page has drawn it. */
const watchLetter = () =>
  new Promise<{ sinceSlash: number; sinceLetter: number; work: number }>((resolve) => {
    const pressed = new Map<string, number>();
    const note = (event: KeyboardEvent) => pressed.set(event.key, event.timeStamp);
    addEventListener('keydown', note, true);
    addEventListener(
      'input',
      (event) => {
        removeEventListener('keydown', note, true);
        const letter = pressed.get((event as InputEvent).data ?? '') ?? Number.NaN;
        const begin = performance.now();
        let work = 0;
        requestAnimationFrame(() => {
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => {
            const now = performance.now();
            resolve({ sinceSlash: now - (pressed.get('/') ?? Number.NaN), sinceLetter: now - letter, work });
          };
          port2.postMessage(null);
        });
        // The rows are in the page when the event has ended.
        queueMicrotask(() => queueMicrotask(() => {}));
        setTimeout(() => {
          work = performance.now() - begin;
        });
      },
      { capture: true, once: true },
    );
  });

const press = (keyboard: CDPSession, key: string) =>
  keyboard.send('Input.dispatchKeyEvent', { type: 'keyDown', key, text: key });

async function searchOnce(page: Page, keyboard: CDPSession, letter: string) {
  const times = page.evaluate(watchLetter);
  await page.evaluate(() => {});
  await Promise.all([press(keyboard, '/'), press(keyboard, letter)]);
  const result = await times;
  await page.keyboard.press('Escape');
  return result;
}

const median = (values: readonly number[]) => values.toSorted((a, b) => a - b)[values.length >> 1] ?? Number.NaN;

/** "/" and a letter right after it, in the signed-in window. */
export async function benchSearch(): Promise<Figure[]> {
  const terminal = await startTerminal();
  try {
    const page = await terminal.page('/login');
    await signIn(page);
    await page.getByRole('button', { name: '搜索品种、菜单、文档' }).waitFor();
    await page.waitForLoadState('networkidle');
    await page.evaluate(() => new Promise((resolve) => requestIdleCallback(() => setTimeout(resolve, 1000))));
    const keyboard = await page.context().newCDPSession(page);

    const first = await searchOnce(page, keyboard, 'c');
    const others = [];
    for (let round = 0; round < ROUNDS; round++) {
      others.push(await searchOnce(page, keyboard, LETTERS[round % LETTERS.length] ?? 'c'));
    }
    const usual = (name: keyof typeof first) => median(others.map((times) => times[name]));
    return [
      { name: 'First search: "/" to a letter with its rows on the screen', value: first.sinceSlash, unit: 'ms' },
      { name: 'Later ones', value: usual('sinceSlash'), unit: 'ms' },
      { name: 'First letter to its rows on the screen', value: first.sinceLetter, unit: 'ms' },
      { name: 'Later ones', value: usual('sinceLetter'), unit: 'ms' },
    ];
  } finally {
    await terminal.stop();
  }
}
