// Starts the terminal, and the local service beside it unless a setting names another one.
import { fork, spawn } from 'node:child_process';
import { once } from 'node:events';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { pathToFileURL } from 'node:url';
import { build } from './build.mjs';
import { passSignal, root, setUp } from './setup.mjs';

/** Whoever has a build of his own names it. */
const place = process.env.QUORVANE_TARVIK_BUILD ?? root;
const program = (name) => join(place, 'dist', 'node', `${name}.js`);
const address = (name) => pathToFileURL(program(name)).href;

if (place === root) {
  setUp();
  await build();
}

const { startClock, takeClock } = await import(address('run-clock'));
const time = startClock(process.env);
if (time.notice) console.log(time.notice);

const env = { ...process.env, ...time.env };
const SERVICE_END_MS = 3000;
/** Every program of a run has the same clock, from its first line on. */
const execArgv = ['--import', address('clock')];

/** Runs the terminal until it ends; with this status it asks to be started again. */
const RELAUNCH = 75;
env.QUORVANE_TARVIK_RELAUNCH_STATUS = String(RELAUNCH);

let app;
let service;
let stopped = false;
function stop(signal) {
  stopped = true;
  passSignal(signal, app);
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => stop(signal));

const { createLaunchSettings, findService, noteService, terminalSettings } = await import(
  address('launch-settings')
);

/** The service starts while the terminal does, and ends when this process does. */
async function startLocalService(port) {
  // It listens before anybody serves it: whoever calls too early waits.
  const socket = createServer().listen(port, '127.0.0.1');
  await once(socket, 'listening');
  const settings = createLaunchSettings(socket.address().port);
  noteService(env, settings.address);

  // Windows has no descriptor to hand on: there the terminal starts after the service.
  const descriptor = socket._handle.fd;
  const isShared = descriptor >= 0;
  service = fork(program('service'), [], {
    env: { ...env, ...settings.service, ...(isShared && { QUORVANE_TARVIK_LOCAL_SOCKET: '4' }) },
    execArgv,
    stdio: ['ignore', 'inherit', 'inherit', 'ipc', ...(isShared ? [descriptor] : [])],
  });
  socket.close();
  const fail = (status) => {
    console.error(`The local service ended with status ${status}.`);
    stop('SIGTERM');
  };
  service.once('exit', fail);
  const started = once(service, 'message').then(([accounts]) => {
    service.off('exit', fail);
    return accounts;
  });
  if (!isShared) await Promise.race([started, once(service, 'exit')]);
  return { settings: settings.terminal, started };
}

function tellAccounts({ demo, trading }) {
  console.log(`Demo sign-in: ${demo.phone} / ${demo.password}`);
  for (const { userId, password, investorName } of trading) {
    console.log(`Demo trading account: ${userId} / ${password} (${investorName})`);
  }
  const { fundPassword, bankPassword } = trading[0];
  console.log(`For their bank transfers: fund password ${fundPassword}, bank password ${bankPassword}`);
}

/** When the terminal that has started the service ends, one of the others goes on with its own, at the same address. */
async function succeed({ port }) {
  for (;;) {
    await delay(200);
    if (findService(env)) continue;
    try {
      await startLocalService(port);
      takeClock(env);
      return;
    } catch {
      // Another one was quicker.
    }
  }
}

async function chooseService() {
  const running = findService(env);
  if (running) {
    void succeed(running);
    return terminalSettings(running);
  }
  const { settings, started } = await startLocalService(Number(env.QUORVANE_TARVIK_LOCAL_PORT) || 0);
  void started.then(tellAccounts);
  return settings;
}

if (!env.QUORVANE_TARVIK_WEB_ORIGIN) {
  for (const [name, value] of Object.entries(await chooseService())) env[name] ??= value;
}

let status = RELAUNCH;
while (status === RELAUNCH && !stopped) {
  const args = [...execArgv, program('main'), ...process.argv.slice(2)];
  app = spawn(process.execPath, args, { stdio: 'inherit', env });
  [status] = await once(app, 'exit');
}
if (service?.connected) {
  // The next start reads what it is still writing.
  service.removeAllListeners('exit').disconnect();
  await Promise.race([once(service, 'exit'), delay(SERVICE_END_MS)]);
}
process.exit(status ?? 1);
