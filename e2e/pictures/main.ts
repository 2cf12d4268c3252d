import { join } from 'node:path';
import { chromium, type Page } from 'playwright-core';
import { signIn, startTerminal, type Terminal } from '../terminal';
import { logInToTrading } from '../trade';
import { Camera } from './camera';
import { takeCharts } from './charts';
import { takeFilms } from './films';
import { takeDesk, takePortal } from './portal';
import { takeReadme } from './readme';
import { saveTrade, takeSavedTrade, takeSaveForm, takeStrategy } from './strategy';
import { takeCloud, takeVolatility } from './volatility';

const GROUPS: Readonly<Record<string, (camera: Camera) => Promise<void>>> = {
  charts: takeCharts,
  volatility: takeVolatility,
  cloud: takeCloud,
  strategy: takeStrategy,
  films: takeFilms,
  portal: takePortal,
};
const README = 'readme';

/** A saved trade has made something by the moment of the pictures. */
const SAVED_AT = '2026-03-16T10:40';
const TAKEN_AT = '2026-03-18T10:36';

const wanted = process.argv.slice(2);
const names = [...Object.keys(GROUPS), README];
const unknown = wanted.filter((name) => !names.includes(name));
if (unknown.length > 0) {
  console.error(`There are ${names.join(', ')}, but not ${unknown.join(', ')}.`);
  process.exit(2);
}

const folder = join(process.cwd(), 'public', 'shared-static');
const isWanted = (name: string) => wanted.length === 0 || wanted.includes(name);

/** Signs in to a terminal whose market begins then. */
async function withTerminal(
  marketTime: string,
  take: (page: Page, terminal: Terminal) => Promise<void>,
): Promise<void> {
  const terminal = await startTerminal({ env: { QUORVANE_TARVIK_MARKET_TIME: marketTime } });
  try {
    const page = await terminal.page('/login');
    await page.getByRole('textbox', { name: '手机号' }).waitFor();
    await signIn(page);
    await page.waitForURL(/#\/market/);
    await take(page, terminal);
  } finally {
    await terminal.stop();
  }
}

let moment = 0;
if (Object.keys(GROUPS).some(isWanted)) {
  await withTerminal('2026-03-16T10:35', async (page, terminal) => {
    terminal.holdAt(SAVED_AT);
    const trade = await saveTrade(page);
    // Prices stand still: two runs take the same pictures.
    moment = terminal.holdAt(TAKEN_AT);
    const camera = new Camera(page, folder, moment);
    for (const [name, take] of Object.entries(GROUPS)) if (isWanted(name)) await take(camera);
    if (isWanted('strategy')) await takeSavedTrade(camera, trade);
    if (isWanted('portal')) {
      await logInToTrading(page);
      await takeDesk(camera);
    }
  });
}
// The demo account's orders are those of the day on which its terminal starts.
if (isWanted(README)) {
  await withTerminal('2026-03-18T10:35', async (page, terminal) => {
    await logInToTrading(page);
    await takeReadme(new Camera(page, join(process.cwd(), 'docs'), terminal.holdAt(TAKEN_AT)));
  });
}

const { QUORVANE_TARVIK_KIT: kit, QUORVANE_TARVIK_BROWSER: executablePath } = process.env;
if (kit && isWanted('strategy')) {
  const browser = await chromium.launch({ executablePath });
  const page = await browser.newPage({ viewport: { width: 900, height: 600 } });
  await takeSaveForm(new Camera(page, folder, moment), kit);
  await browser.close();
}
