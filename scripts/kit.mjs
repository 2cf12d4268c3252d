// Shows the interface kit: `npm run kit` in a browser, `npm run kit -- pictures FOLDER [SECTION…]` as PNG files
// of every section in every theme, at 100 % and 150 %.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { findBrowser, root, setUp } from './setup.mjs';

setUp();
const { createServer, preview, build: viteBuild } = await import('vite');

const THEMES = ['dark', 'light', 'claude'];
const WIDTH = 1180;
const config = {
  configFile: join(root, 'vite.config.ts'),
  root: join(root, 'src', 'kit'),
  // That of `npm run dev` may be in use.
  cacheDir: join(root, 'node_modules', '.vite', 'kit'),
  build: { outDir: join(root, 'dist', 'kit') },
};

async function takePictures(folder, wanted) {
  const { chromium } = await import('playwright-core');
  mkdirSync(folder, { recursive: true });
  await viteBuild({ ...config, logLevel: 'warn' });
  const server = await preview({ ...config, preview: { port: 0, host: '127.0.0.1' } });
  const browser = await chromium.launch({ executablePath: findBrowser() });
  try {
    const address = server.resolvedUrls.local[0];
    for (const zoom of [1, 1.5]) {
      const page = await browser.newPage({
        viewport: { width: Math.round(WIDTH / zoom), height: 700 },
        deviceScaleFactor: zoom,
      });
      page.on('pageerror', (error) => console.error(error.message));
      await page.goto(address);
      const all = await page.$$eval('nav [data-section]', (entries) => entries.map((e) => e.dataset.section));
      for (const section of wanted.length > 0 ? wanted : all) {
        for (const theme of THEMES) {
          await page.goto(`${address}?theme=${theme}&section=${section}`);
          await page.waitForSelector('main section');
          const file = join(folder, `${section}-${theme}-${zoom * 100}.png`);
          await page.screenshot({ path: file, fullPage: true, animations: 'disabled' });
        }
      }
      await page.close();
    }
  } finally {
    await browser.close();
    await server.close();
  }
}

const [command, folder, ...wanted] = process.argv.slice(2);
if (command === 'pictures' && folder) {
  await takePictures(folder, wanted);
} else {
  const server = await createServer(config);
  await server.listen();
  server.printUrls();
}
