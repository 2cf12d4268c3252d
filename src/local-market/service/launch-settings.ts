import { generateKeyPairSync } from 'node:crypto';
import { BROKER_PATH } from '@/http/live/live-contract';
import { LOCAL_SERVICE_VARIABLE } from '@/market-clock/setting';

/** Where the service on this port is reached. */
export function addressesAt(port: number) {
  const webOrigin = `http://127.0.0.1:${port}`;
  return {
    webOrigin,
    brokerUrl: `ws://127.0.0.1:${port}${BROKER_PATH}`,
    updateFeed: `${webOrigin}/releases/latest.json`,
  };
}

/** The environment of a service and of a terminal that are to find each other, whichever is up first. */
export function createLaunchSettings(port: number) {
  const { webOrigin, brokerUrl, updateFeed } = addressesAt(port);
  const keys = generateKeyPairSync('ed25519', {
    publicKeyEncoding: { format: 'der', type: 'spki' },
    privateKeyEncoding: { format: 'der', type: 'pkcs8' },
  });
  return {
    service: {
      QUORVANE_TARVIK_LOCAL_PORT: String(port),
      QUORVANE_TARVIK_LOCAL_UPDATE_SIGNING_KEY: keys.privateKey.toString('base64'),
    },
    terminal: {
      [LOCAL_SERVICE_VARIABLE]: webOrigin,
      QUORVANE_TARVIK_WEB_ORIGIN: webOrigin,
      QUORVANE_TARVIK_MQTT_URL: brokerUrl,
      QUORVANE_TARVIK_UPDATE_FEED: updateFeed,
      QUORVANE_TARVIK_UPDATE_KEY: keys.publicKey.toString('base64'),
    },
  };
}
