import { parseArgs } from 'node:util';
import { signIn, startTerminal } from './terminal';

const USAGE = `npm run shot -- <route> <file.png> [options]

  --size 1440x900          the page's size
  --theme dark|light|claude
  --zoom 1.5               device pixels for each of the page's
  --click <selector>       clicked before the picture is taken; may be given several times
  --type <text>            typed into what the last click focused
  --signed-out             the login window, without signing in`;

const { values: options, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    size: { type: 'string', default: '1440x900' },
    theme: { type: 'string', default: 'dark' },
    zoom: { type: 'string', default: '1' },
    click: { type: 'string', multiple: true, default: [] },
    type: { type: 'string' },
    'signed-out': { type: 'boolean', default: false },
  },
});
const [route, file] = positionals;
const [width, height] = options.size.split('x').map(Number);
if (!route || !file || !width || !height) {
  console.error(USAGE);
  process.exit(2);
}

const terminal = await startTerminal();
try {
  const page = await terminal.page('/login');
  await page.getByRole('textbox', { name: '手机号' }).waitFor();
  // As if the theme had been chosen in another window.
  await page.evaluate(
    (newValue) => dispatchEvent(new StorageEvent('storage', { key: 'quorvane-tarvik-theme', newValue })),
    options.theme,
  );
  if (!options['signed-out']) {
    await signIn(page);
    await page.waitForURL(/#\/market/);
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('Emulation.setDeviceMetricsOverride', {
      width,
      height,
      deviceScaleFactor: Number(options.zoom),
      mobile: false,
    });
    await page.evaluate((target) => {
      location.hash = target;
    }, route);
  }
  /** Nothing on the page has changed for a while; a page with live figures never rests, and gets three seconds. */
  const settled = () =>
    page.evaluate(
      () =>
        new Promise<void>((resolve) => {
          const end = () => {
            observer.disconnect();
            resolve();
          };
          let quiet = setTimeout(end, 500);
          const observer = new MutationObserver(() => {
            clearTimeout(quiet);
            quiet = setTimeout(end, 500);
          });
          observer.observe(document, {
            subtree: true,
            childList: true,
            attributes: true,
            characterData: true,
          });
          setTimeout(end, 3000);
        }),
    );
  await settled();
  for (const selector of options.click) await page.locator(selector).first().click();
  if (options.type) await page.keyboard.type(options.type);
  await settled();
  // Pages and pictures have come, and movements that end have ended.
  await page
    .waitForFunction(() => !document.querySelector('.animate-spin, [aria-busy="true"]'), null, {
      timeout: 10_000,
    })
    .catch(() => console.warn('Something on the page is still loading.'));
  await page.evaluate(async () => {
    await document.fonts.ready;
    const ending = document
      .getAnimations()
      .filter((animation) => Number.isFinite(animation.effect?.getComputedTiming().endTime));
    await Promise.allSettled(ending.map((animation) => animation.finished));
  });
  await page.screenshot({ path: file });
  console.log(file);
} finally {
  await terminal.stop();
}
