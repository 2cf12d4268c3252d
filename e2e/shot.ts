import { parseArgs } from 'node:util';
import { acts, applyMetrics, looks, rest, savePicture } from './shot-steps';
import { signIn, startTerminal } from './terminal';
import { logInToTrading } from './trade';

const USAGE = `npm run shot -- <route> <file.png> [options]

Takes a picture of a page of the app, signed in with the demo account. Options are done in their order, so
several pictures can come of one run.

  How the page looks, changed at any time:
  --size 1440x900          the page's size
  --theme dark|light|claude
  --zoom 1.5               device pixels for each of the page's
  --content-zoom 0.75      the user's zoom of the content (0.75, 0.8, 0.9, 1, 1.1, 1.25, 1.5); loads the page anew

  What is done on it. A selector is CSS, or text=登录, or role=button[name="登录"]:
  --click <selector>
  --hover <selector>
  --type <text>            into what has the focus
  --press <key>            Enter, Escape, Control+k
  --wait <text>            until the page shows it, 30 seconds at most
  --route <route>          goes to another page
  --save <file.png>        a picture in between
  --only <selector>        the pictures show this element alone from now on

  Where it is taken:
  --time 2026-03-18T21:00  the market's time (Shanghai); else a Wednesday morning at 10:35
  --trading                logged in to the demo trading account
  --signed-out             the login window, without signing in

npm run shot -- /workspace light.png --trading --wait 持仓 --save dark.png --theme light`;

const steps = { ...looks, ...acts };
type StepName = keyof typeof steps;

function readCommand() {
  try {
    const each = { type: 'string', multiple: true } as const;
    const { values, positionals, tokens } = parseArgs({
      allowPositionals: true,
      tokens: true,
      options: {
        time: { type: 'string' },
        trading: { type: 'boolean' },
        'signed-out': { type: 'boolean' },
        ...Object.fromEntries(Object.keys(steps).map((name) => [name, each])),
      },
    });
    const [route, file, ...others] = positionals;
    if (!route || !file || others.length > 0) throw new Error('A route and a file are needed.');
    const wanted = tokens.flatMap((token) =>
      token.kind === 'option' && token.name in steps
        ? [{ name: token.name as StepName, value: token.value ?? '' }]
        : [],
    );
    return { ...values, route, file, wanted };
  } catch (error) {
    console.error(`${(error as Error).message}\n\n${USAGE}`);
    process.exit(2);
  }
}

const { route, file, wanted, time, trading, 'signed-out': signedOut } = readCommand();
const terminal = await startTerminal(time ? { env: { QUORVANE_TARVIK_MARKET_TIME: time } } : {});
try {
  const page = await terminal.page('/login');
  page.on('pageerror', (error) => console.error(`On the page: ${error.message}`));
  page.on('console', (message) => {
    if (message.type() === 'error') console.error(`On the page: ${message.text()}`);
  });
  await page.getByRole('textbox', { name: '手机号' }).waitFor();

  if (!signedOut) {
    await signIn(page);
    await page.waitForURL(/#\/market/);
    await applyMetrics(page);
    if (trading) await logInToTrading(page);
  }
  const doStep = async ({ name, value }: (typeof wanted)[number]) => {
    await steps[name](page, value);
    if (name in acts) await rest(page, 100);
  };
  // The page opens with the looks that it is wanted in.
  const firstAct = wanted.findIndex(({ name }) => name in acts);
  const beforehand = wanted.splice(0, firstAct < 0 ? wanted.length : firstAct);
  for (const step of beforehand) await doStep(step);
  if (!signedOut) await acts.route(page, route);
  try {
    for (const step of wanted) await doStep(step);
  } catch (error) {
    // The picture shows why.
    console.error((error as Error).message);
    process.exitCode = 1;
  }
  await savePicture(page, file);
} finally {
  await terminal.stop();
}
