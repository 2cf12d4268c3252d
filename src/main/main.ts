import { dirname, join } from 'node:path';
import { argv, env, exit } from 'node:process';
import { fileURLToPath } from 'node:url';
import { createDesktopShell, userDataFolder, yieldToInstalledVersion } from '@/desktop-shell';
import { clockFileOf } from '@/market-clock/setting';
import { shareClock } from '@/market-clock/window-clock';
import { version } from '../../package.json';
import { createBridgeScript } from './host/bridge-script';
import { createContentPolicy } from './host/content-policy';
import {
  findAddressFaults,
  readDevelopmentPage,
  readServiceSettings,
  readUserDataDir,
  serviceOriginsOf,
} from './host/environment';
import { writeMainLog } from './host/log/main-log';
import { loginWindowSize } from './host/windows/app-bounds';
import { initialWindowBackgroundColor } from './host/windows/window-chrome';

const APP_ID = 'quorvane-tarvik';

/** The built program lies in dist/node. */
const programDir = join(dirname(fileURLToPath(import.meta.url)), '..', '..');

const developmentPage = readDevelopmentPage(env, argv);
const packaged = developmentPage === undefined;
const userDataDir = readUserDataDir(env, !packaged) ?? userDataFolder(APP_ID);
const services = readServiceSettings(env);
const addressFaults = findAddressFaults(env);
if (addressFaults.length > 0) {
  console.error(addressFaults.join('\n'));
  exit(1);
}
if (services.webOrigin && !services.mqttBrokerUrl) {
  console.warn('QUORVANE_TARVIK_MQTT_URL is not set: prices and volatilities of the pages will stand still.');
}
const automated = env.QUORVANE_TARVIK_E2E === '1';
const clockFile = clockFileOf(env);

if (packaged) await yieldToInstalledVersion(userDataDir, version);

const shell = createDesktopShell({
  appName: 'Quorvane Tarvik',
  appVersion: version,
  appId: APP_ID,
  packaged,
  rendererDir: join(programDir, 'dist', 'renderer'),
  resourcesDir: join(programDir, 'dist', 'resources'),
  ...(developmentPage && { developmentPage }),
  userDataDir,
  bridgeScript: createBridgeScript(services, { hasMovedClock: clockFile !== undefined, automated }),
  contentPolicy: createContentPolicy(services),
  serviceOrigins: serviceOriginsOf(services),
  firstWindow: { contentSize: loginWindowSize, backgroundColor: initialWindowBackgroundColor },
  log: writeMainLog,
});
if (clockFile) shareClock(clockFile, shell);

try {
  // The browser is starting meanwhile.
  const { openUserData, startHost } = await import('./host/start');
  const userData = await openUserData(shell, programDir);
  await startHost({ shell, ...userData, services, automated });
} catch (error) {
  const reason = error instanceof Error ? error.message : String(error);
  writeMainLog('error', 'Failed to start', error);
  await shell.dialogs.showMessageBox({ type: 'error', title: 'Quorvane Tarvik 无法启动', message: reason });
  await shell.app.exit(1);
}
