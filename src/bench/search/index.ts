import type { CDPSession, Page } from 'playwright-core';
import { signIn } from '../../../e2e/terminal';
import type { AfterPaint } from '../after-paint';
import type { Figure } from '../measure';
import { withTerminal } from '../with-terminal';

declare const afterPaint: AfterPaint;

/** The fastest counts: in some rounds no other program gets in between. */
const ROUNDS = 8;
const LETTERS = 'cmasrl';

/** How long ago "/" and the next letter were pressed when the page has drawn that letter and its rows. */
const watchLetter = () =>
  new Promise<{ sinceSlash: number; sinceLetter: number }>((resolve) => {
    const pressed = new Map<string | null, number>();
    const note = (event: KeyboardEvent) => pressed.set(event.key, event.timeStamp);
    const drawn = (event: Event) => {
      removeEventListener('keydown', note, true);
      afterPaint(() => {
        const since = (key: string | null) => performance.now() - (pressed.get(key) ?? Number.NaN);
        resolve({ sinceSlash: since('/'), sinceLetter: since((event as InputEvent).data) });
      });
    };
    addEventListener('keydown', note, true);
    addEventListener('input', drawn, { capture: true, once: true });
  });

const press = (keyboard: CDPSession, key: string) =>
  keyboard.send('Input.dispatchKeyEvent', { type: 'keyDown', key, text: key });

/** The letter follows at once, or when the dialog has been drawn: then the time is its own. */
async function searchOnce(page: Page, keyboard: CDPSession, letter: string, atOnce: boolean) {
  const times = page.evaluate(watchLetter);
  await page.evaluate(() => {});
  const slash = press(keyboard, '/');
  if (!atOnce) {
    await slash;
    await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => setTimeout(done))));
  }
  await press(keyboard, letter);
  const result = await times;
  await page.keyboard.press('Escape');
  return result;
}

/** "/" and a letter right after it, in the signed-in window. */
export const benchSearch = (): Promise<Figure[]> =>
  withTerminal(async (page) => {
    await signIn(page);
    await page.getByRole('button', { name: '搜索品种、菜单、文档' }).waitFor();
    await page.waitForLoadState('networkidle');
    await page.evaluate(() => new Promise((resolve) => requestIdleCallback(() => setTimeout(resolve, 1000))));
    const keyboard = await page.context().newCDPSession(page);

    const first = await searchOnce(page, keyboard, 'c', true);
    const opened: number[] = [];
    const typed: number[] = [];
    for (const letter of LETTERS.repeat(ROUNDS)) {
      opened.push((await searchOnce(page, keyboard, letter, true)).sinceSlash);
      typed.push((await searchOnce(page, keyboard, letter, false)).sinceLetter);
    }
    return [
      {
        name: 'From "/" to a letter and its rows on the screen, first search',
        value: first.sinceSlash,
        unit: 'ms',
      },
      { name: 'From "/" to a letter and its rows, later', value: Math.min(...opened), unit: 'ms' },
      { name: 'From a letter to its rows on the screen', value: Math.min(...typed), unit: 'ms' },
    ];
  });
