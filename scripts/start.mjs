// Starts the terminal, and the local service beside it unless a setting names another one.
import { fork, spawn } from 'node:child_process';
import { once } from 'node:events';
import { createServer } from 'node:net';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build } from './build.mjs';
import { root, setUp } from './setup.mjs';

/** Whoever has a build of his own names it. */
const place = process.env.QUORVANE_TARVIK_BUILD ?? root;
const program = (name) => join(place, 'dist', 'node', `${name}.js`);
const address = (name) => pathToFileURL(program(name)).href;

if (place === root) {
  setUp();
  await build();
}

const { startClock } = await import(address('run-clock'));
const time = startClock(process.env);
if (time.notice) console.log(time.notice);

const env = { ...process.env, ...time.env };
/** Every program of a run has the same clock, from its first line on. */
const execArgv = ['--import', address('clock')];

/** Runs the terminal until it ends; with this status it asks to be started again. */
const RELAUNCH = 75;
env.QUORVANE_TARVIK_RELAUNCH_STATUS = String(RELAUNCH);

let app;
let stopped = false;
function stop(signal) {
  stopped = true;
  // On Windows a signal kills on the spot, and the console has told the terminal already.
  if (process.platform !== 'win32') app?.kill(signal);
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => stop(signal));

/** The service starts while the terminal does, and ends when this process does. */
async function startLocalService() {
  // It listens before anybody serves it: whoever calls too early waits.
  const socket = createServer().listen(Number(env.QUORVANE_TARVIK_LOCAL_PORT) || 0, '127.0.0.1');
  await once(socket, 'listening');
  const { createLaunchSettings } = await import(address('launch-settings'));
  const settings = createLaunchSettings(socket.address().port);

  // Windows has no descriptor to hand on: there the terminal starts after the service.
  const descriptor = socket._handle.fd;
  const isShared = descriptor >= 0;
  const service = fork(program('service'), [], {
    env: { ...env, ...settings.service, ...(isShared && { QUORVANE_TARVIK_LOCAL_SOCKET: '4' }) },
    execArgv,
    stdio: ['ignore', 'inherit', 'inherit', 'ipc', ...(isShared ? [descriptor] : [])],
  });
  socket.close();
  for (const [name, value] of Object.entries(settings.terminal)) env[name] ??= value;
  const fail = (status) => {
    console.error(`The local service ended with status ${status}.`);
    stop('SIGTERM');
  };
  service.once('exit', fail);
  service.once('message', ({ demo, trading }) => {
    service.off('exit', fail);
    console.log(`Demo sign-in: ${demo.phone} / ${demo.password}`);
    for (const { userId, password, investorName } of trading) {
      console.log(`Demo trading account: ${userId} / ${password} (${investorName})`);
    }
    const { fundPassword, bankPassword } = trading[0];
    console.log(`For their bank transfers: fund password ${fundPassword}, bank password ${bankPassword}`);
  });
  if (!isShared) await Promise.race([once(service, 'message'), once(service, 'exit')]);
}

if (!env.QUORVANE_TARVIK_WEB_ORIGIN) await startLocalService();

let status = RELAUNCH;
while (status === RELAUNCH && !stopped) {
  const args = [...execArgv, program('main'), ...process.argv.slice(2)];
  app = spawn(process.execPath, args, { stdio: 'inherit', env });
  [status] = await once(app, 'exit');
}
process.exit(status ?? 1);
