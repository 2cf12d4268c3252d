// Shows the interface kit, or takes pictures of it.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { findBrowser, setUp } from './setup.mjs';

const USAGE = `npm run kit                                   shows the interface components in a browser
npm run kit -- pictures FOLDER [SECTION…]     saves each section in every theme, at 100 % and 150 %`;

const [command, folder, ...wanted] = process.argv.slice(2);
if (command && !(command === 'pictures' && folder)) {
  console.error(USAGE);
  process.exit(2);
}

setUp();
// Vite may have been installed a moment ago.
const { createServer } = await import('vite');
const { kitConfig, serveKit } = await import('./kit-server.mjs');

const THEMES = ['dark', 'light', 'claude'];
const WIDTH = 1180;

async function takePictures() {
  const { chromium } = await import('playwright-core');
  mkdirSync(folder, { recursive: true });
  const kit = await serveKit();
  const browser = await chromium.launch({ executablePath: findBrowser() });
  try {
    for (const zoom of [1, 1.5]) {
      const page = await browser.newPage({
        viewport: { width: Math.round(WIDTH / zoom), height: 700 },
        deviceScaleFactor: zoom,
      });
      page.on('pageerror', (error) => console.error(error.message));
      await page.goto(kit.address);
      const all = await page.$$eval('nav [data-section]', (entries) => entries.map((e) => e.dataset.section));
      const unknown = wanted.filter((section) => !all.includes(section));
      if (unknown.length > 0)
        throw new Error(`No such section: ${unknown.join(', ')}. There are ${all.join(', ')}.`);
      for (const section of wanted.length > 0 ? wanted : all) {
        for (const theme of THEMES) {
          await page.goto(`${kit.address}?theme=${theme}&section=${section}`);
          await page.waitForSelector('main section');
          const file = join(folder, `${section}-${theme}-${zoom * 100}.png`);
          await page.screenshot({ path: file, fullPage: true, animations: 'disabled' });
        }
      }
      await page.close();
    }
  } finally {
    await browser.close();
    await kit.close();
  }
}

if (command) {
  await takePictures();
} else {
  const server = await createServer(kitConfig);
  await server.listen();
  server.printUrls();
}
