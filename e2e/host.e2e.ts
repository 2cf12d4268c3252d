import { execFileSync } from 'node:child_process';
import { chmodSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';
import { strFromU8, unzipSync } from 'fflate';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { ElectronApi } from '@/bridge';
import { DEMO_ACCOUNT, signIn, startTerminal, type Terminal, until } from './terminal';

declare const electronAPI: ElectronApi;

const dataFolder = mkdtempSync(join(tmpdir(), 'tarvik-host-'));
let terminal: Terminal;
let token: string | null = null;

/** Stands in for the tool of the user's keyring: keeps one secret in a file beside itself. */
const KEYRING = `#!/bin/sh
case "$1" in
  store) cat > "$0.secret" ;;
  lookup) cat "$0.secret" ;;
esac
`;

async function start(env: Record<string, string> = {}): Promise<void> {
  const PATH = [dataFolder, process.env.PATH].join(delimiter);
  terminal = await startTerminal({ dataFolder, env: { PATH, ...env } });
}

beforeAll(async () => {
  writeFileSync(join(dataFolder, 'secret-tool'), KEYRING);
  chmodSync(join(dataFolder, 'secret-tool'), 0o755);
  await start();
});
afterAll(async () => {
  await terminal?.stop();
  rmSync(dataFolder, { recursive: true, force: true });
});

const main = () => terminal.page('index.html#/market');

it('signs in by itself after a restart', async () => {
  const login = await terminal.page('/login');
  await signIn(login);
  await login.waitForURL(/#\/market/);
  await terminal.stop();
  await start();
  token = await (await main()).evaluate(() => electronAPI.readAuthToken());
  expect(token).toBeTruthy();
});

it('runs no script that was put into a page, and lets it talk to nobody but the services', async () => {
  const page = await main();
  const picture = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=';
  const found = await page.evaluate(async (source) => {
    const refused: string[] = [];
    document.addEventListener('securitypolicyviolation', (event) => refused.push(event.effectiveDirective));
    const settled = (element: HTMLElement) =>
      new Promise<string>((resolve) => {
        for (const name of ['load', 'error']) element.addEventListener(name, () => resolve(name));
      });
    const image = new Image();
    const loaded = settled(image);
    image.src = source;
    const worker = new Worker(URL.createObjectURL(new Blob(['postMessage(1)'])));
    const answered = new Promise((resolve) => worker.addEventListener('message', resolve));
    const script = document.createElement('script');
    script.textContent = 'globalThis.hasRun = true';
    document.head.append(script);
    document.body.insertAdjacentHTML('beforeend', '<img src="x" onerror="globalThis.hasRun = true" hidden>');
    const elsewhere = await fetch('https://elsewhere.invalid/').catch(() => 'refused');
    await answered;
    return { image: await loaded, elsewhere, hasRun: 'hasRun' in globalThis, refused: refused.sort() };
  }, picture);
  expect(found).toEqual({
    image: 'load',
    elsewhere: 'refused',
    hasRun: false,
    refused: ['connect-src', 'script-src-attr', 'script-src-elem'],
  });
});

it('signs all windows out together and keeps no token', async () => {
  const page = await main();
  await page.getByRole('tab', { name: '期权交易' }).click({ button: 'right' });
  await page.getByRole('menuitem', { name: '在新窗口打开' }).click();
  const detached = await terminal.page('detachedTabId=');
  await page.getByRole('button', { name: '打开用户菜单' }).click();
  await page.getByRole('menuitem', { name: '退出登录' }).click();
  await page.waitForURL(/#\/login/);
  await until(() => detached.isClosed() || undefined);
  expect(await page.evaluate(() => electronAPI.readAuthToken())).toBeNull();
  expect(readdirSync(terminal.userData)).not.toContain('auth-session.json');
});

it('packs logs for support that hold no secret', async () => {
  const page = await terminal.page('/login');
  await signIn(page, { ...DEMO_ACCOUNT, password: 'a-wrong-password' });
  await page.getByText('手机号或密码错误').waitFor();
  const { zipBase64 } = await page.evaluate(() => electronAPI.collectLogs());
  const files = Object.entries(unzipSync(Buffer.from(zipBase64, 'base64')));
  const text = files.map(([name, content]) => `${name}\n${strFromU8(content)}`).join('\n');
  expect(text).toContain('"appVersion"');
  expect(text).toContain('手机号或密码错误');
  for (const secret of [token!, DEMO_ACCOUNT.phone, DEMO_ACCOUNT.password, 'a-wrong-password']) {
    expect(text).not.toContain(secret);
  }
});

it('leaves nothing running when it is killed, and says so at the next start', async () => {
  const find = (...args: string[]) => {
    try {
      return execFileSync('pgrep', args, { encoding: 'utf8' }).trim().split('\n').map(Number);
    } catch {
      return [];
    }
  };
  for (const pid of find('-P', String(terminal.process.pid))) process.kill(pid, 'SIGKILL');
  await until(() => find('-f', dataFolder).length === 0 || undefined);

  await start({ QUORVANE_TARVIK_LOCAL_UPDATE: '99.0.0' });
  const page = await terminal.page('/login');
  const phone = page.getByRole('textbox', { name: '手机号' });
  await until(async () => (await phone.inputValue()) === DEMO_ACCOUNT.phone || undefined);
  const logs = join(terminal.userData, 'logs');
  const texts = readdirSync(logs).map((name) => readFileSync(join(logs, name), 'utf8'));
  expect(texts.join('\n')).toContain('Previous session exited uncleanly');
});

it('installs an update when the user wants it', async () => {
  const page = await terminal.page('/login');
  await signIn(page);
  await page.getByRole('button', { name: '更新版本' }).click();
  const question = page.getByRole('alertdialog');
  await question.getByRole('button', { name: '立即重启Quorvane' }).click();
  await until(() => terminal.output.find((line) => line.startsWith('The trial update was installed')));
});
