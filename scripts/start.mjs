// Starts the terminal, and the local service beside it unless a setting names another one.
import { fork, spawn } from 'node:child_process';
import { once } from 'node:events';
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

/** The service says where it is once it listens, and ends when this process does. */
async function startLocalService() {
  const service = fork(program('service'), [], {
    env,
    execArgv,
    stdio: ['ignore', 'inherit', 'inherit', 'ipc'],
  });
  const [message] = await Promise.race([
    once(service, 'message'),
    once(service, 'exit').then(([status]) => {
      throw new Error(`The local service ended with status ${status}.`);
    }),
  ]);
  return message;
}

if (!env.QUORVANE_TARVIK_WEB_ORIGIN) {
  const { settings, demo, trading } = await startLocalService();
  for (const [name, value] of Object.entries(settings)) env[name] ??= value;
  console.log(`Demo sign-in: ${demo.phone} / ${demo.password}`);
  for (const { userId, password, investorName } of trading) {
    console.log(`Demo trading account: ${userId} / ${password} (${investorName})`);
  }
}

/** Runs the terminal until it ends; with this status it asks to be started again. */
const RELAUNCH = 75;
env.QUORVANE_TARVIK_RELAUNCH_STATUS = String(RELAUNCH);

let app;
let stopped = false;
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) {
  process.on(signal, () => {
    stopped = true;
    app?.kill(signal);
  });
}
let status = RELAUNCH;
while (status === RELAUNCH && !stopped) {
  const args = [...execArgv, program('main'), ...process.argv.slice(2)];
  app = spawn(process.execPath, args, { stdio: 'inherit', env });
  [status] = await once(app, 'exit');
}
process.exit(status ?? 1);
