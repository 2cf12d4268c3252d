import type { Page } from 'playwright-core';

const WAIT_MS = 30_000;
const ACT_MS = 10_000;

/** Resolves when elements have stopped to come and go; live figures may change all the time. */
export const rest = (page: Page, quietMs = 400) =>
  page.evaluate(
    (quiet) =>
      new Promise<void>((resolve) => {
        const end = () => {
          observer.disconnect();
          resolve();
        };
        let timer = setTimeout(end, quiet);
        const isElement = (node: Node) => node instanceof Element;
        const observer = new MutationObserver((records) => {
          if (!records.some((record) => [...record.addedNodes, ...record.removedNodes].some(isElement)))
            return;
          clearTimeout(timer);
          timer = setTimeout(end, quiet);
        });
        observer.observe(document, { subtree: true, childList: true });
        setTimeout(end, 3000);
      }),
    quietMs,
  );

/** What the pictures show; the whole window without it. */
let part = '';

/** Data, fonts and pictures have come, and movements that end have ended. */
export async function savePicture(page: Page, path: string): Promise<void> {
  await rest(page);
  await page
    .waitForFunction(() => !document.querySelector('.animate-spin, [aria-busy="true"]'), null, {
      timeout: ACT_MS,
    })
    .catch(() => console.warn('Something on the page is still loading.'));
  await page.evaluate(async () => {
    await document.fonts.ready;
    const ending = document
      .getAnimations()
      .filter((animation) => Number.isFinite(animation.effect?.getComputedTiming().endTime));
    await Promise.allSettled(ending.map((animation) => animation.finished));
  });
  if (part) await page.locator(part).filter({ visible: true }).first().screenshot({ path });
  else await page.screenshot({ path });
  console.log(path);
}

type Step = (page: Page, value: string) => Promise<unknown>;

const metrics = { width: 1440, height: 900, deviceScaleFactor: 1, mobile: false };

export async function applyMetrics(page: Page, change: Partial<typeof metrics> = {}): Promise<void> {
  Object.assign(metrics, change);
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setDeviceMetricsOverride', metrics);
}

/** How the page looks. */
export const looks = {
  size(page, value) {
    const [width, height] = value.split('x').map(Number);
    if (!width || !height) throw new Error(`A size is like 1440x900, not "${value}".`);
    return applyMetrics(page, { width, height });
  },
  zoom: (page, value) => applyMetrics(page, { deviceScaleFactor: Number(value) }),
  /** As if it had been chosen in another window. */
  theme: (page, value) =>
    page.evaluate((newValue) => {
      const key = 'quorvane-tarvik-theme';
      localStorage.setItem(key, newValue);
      dispatchEvent(new StorageEvent('storage', { key, newValue }));
    }, value),
  async 'content-zoom'(page, value) {
    const loaded = page.waitForEvent('load');
    // A reload that the page itself begins is no closing of the window.
    await page.evaluate((factor) => {
      const { user } = JSON.parse(localStorage.getItem('auth-storage') ?? '{}').state;
      localStorage.setItem(`quorvane-tarvik-content-zoom:${user.id}`, factor);
      location.reload();
    }, value);
    await loaded;
  },
} satisfies Record<string, Step>;

/** What is done on the page. */
export const acts = {
  async only(_page, selector) {
    part = selector;
  },
  click: (page, selector) =>
    page.locator(selector).filter({ visible: true }).first().click({ timeout: ACT_MS }),
  hover: (page, selector) =>
    page.locator(selector).filter({ visible: true }).first().hover({ timeout: ACT_MS }),
  type: (page, text) => page.keyboard.type(text),
  press: (page, key) => page.keyboard.press(key),
  wait: (page, text) => page.getByText(text).filter({ visible: true }).first().waitFor({ timeout: WAIT_MS }),
  route: (page, route) =>
    page.evaluate((target) => {
      location.hash = target;
    }, route),
  save: savePicture,
} satisfies Record<string, Step>;
