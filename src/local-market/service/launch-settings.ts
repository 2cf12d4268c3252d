import { generateKeyPairSync } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { BROKER_PATH } from '@/http/live/live-contract';
import { isAlive } from '@/market-clock/move-market';
import { type Environment, LOCAL_SERVICE_VARIABLE } from '@/market-clock/setting';
import { localDataFolder } from '../data-folder';

/** Where the service on this port is reached. */
export function addressesAt(port: number) {
  const webOrigin = `http://127.0.0.1:${port}`;
  return {
    webOrigin,
    brokerUrl: `ws://127.0.0.1:${port}${BROKER_PATH}`,
    updateFeed: `${webOrigin}/releases/latest.json`,
  };
}

/** What a terminal finds the service by; the key is the one that signs its updates. */
interface ServiceAddress {
  readonly port: number;
  readonly updateKey: string;
}

export function terminalSettings({ port, updateKey }: ServiceAddress): Record<string, string> {
  const { webOrigin, brokerUrl, updateFeed } = addressesAt(port);
  return {
    [LOCAL_SERVICE_VARIABLE]: webOrigin,
    QUORVANE_TARVIK_WEB_ORIGIN: webOrigin,
    QUORVANE_TARVIK_MQTT_URL: brokerUrl,
    QUORVANE_TARVIK_UPDATE_FEED: updateFeed,
    QUORVANE_TARVIK_UPDATE_KEY: updateKey,
  };
}

/** The environment of a service and of a terminal that are to find each other, whichever is up first. */
export function createLaunchSettings(port: number) {
  const keys = generateKeyPairSync('ed25519', {
    publicKeyEncoding: { format: 'der', type: 'spki' },
    privateKeyEncoding: { format: 'der', type: 'pkcs8' },
  });
  const address: ServiceAddress = { port, updateKey: keys.publicKey.toString('base64') };
  return {
    address,
    service: {
      QUORVANE_TARVIK_LOCAL_PORT: String(port),
      QUORVANE_TARVIK_LOCAL_UPDATE_SIGNING_KEY: keys.privateKey.toString('base64'),
    },
    terminal: terminalSettings(address),
  };
}

const serviceFileIn = (dataFolder: string) => join(dataFolder, 'service.json');

/** For other terminals on the same folder. The service lives as long as this process, which has started it. */
export function noteService(env: Environment, { port, updateKey }: ServiceAddress): void {
  writeFileSync(serviceFileIn(localDataFolder(env)), JSON.stringify({ port, updateKey, pid: process.pid }));
}

/** The service of another terminal on the same folder: a second one would overwrite its records. */
export function findService(env: Environment): ServiceAddress | undefined {
  try {
    const { pid, port, updateKey } = JSON.parse(readFileSync(serviceFileIn(localDataFolder(env)), 'utf8'));
    return pid !== process.pid && isAlive(pid) ? { port, updateKey } : undefined;
  } catch {
    return undefined;
  }
}
