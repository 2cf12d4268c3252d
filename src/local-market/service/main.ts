import { LOCAL_SERVICE_VARIABLE } from '@/market-clock/setting';
import { localDataFolder } from '../data-folder';
import { DEMO_TRADING_LOGIN, NEW_TRADING_LOGIN } from '../gateway/demo-login';
import { watchFaults } from './faults/fault-file';
import { readServiceFaults } from './faults/service-fault';
import { DEMO_ACCOUNT, startLocalService } from './local-service';

const { env } = process;
const sessionSeconds = Number(env.QUORVANE_TARVIK_LOCAL_SESSION_SECONDS);
const version = env.QUORVANE_TARVIK_LOCAL_UPDATE;

const dataFolder = localDataFolder(env);

const service = await startLocalService({
  dataFolder,
  port: Number(env.QUORVANE_TARVIK_LOCAL_PORT) || 0,
  ...(sessionSeconds > 0 && { sessionLifetimeMs: sessionSeconds * 1000 }),
  ...(version && { update: { version, isForced: env.QUORVANE_TARVIK_LOCAL_UPDATE_FORCED === '1' } }),
  faults: readServiceFaults(JSON.parse(env.QUORVANE_TARVIK_SERVICE_FAULTS ?? '[]')),
  deliverSms: (phone, code, scene) => console.log(`SMS to ${phone} (${scene}): ${code}`),
});

/** With these settings the terminal works with this service. */
const settings = {
  [LOCAL_SERVICE_VARIABLE]: service.webOrigin,
  QUORVANE_TARVIK_WEB_ORIGIN: service.webOrigin,
  QUORVANE_TARVIK_MQTT_URL: service.brokerUrl,
  QUORVANE_TARVIK_UPDATE_FEED: service.updates.feed,
  QUORVANE_TARVIK_UPDATE_KEY: service.updates.publicKey,
};

/** Whoever started the service hears where it is, and ends it by going away. */
process.send?.({ settings, demo: DEMO_ACCOUNT, trading: [DEMO_TRADING_LOGIN, NEW_TRADING_LOGIN] });
if (!process.send) console.log(`${service.webOrigin}  ${DEMO_ACCOUNT.phone} / ${DEMO_ACCOUNT.password}`);

watchFaults(dataFolder, service.misbehave);
void service.prepare();

const stop = () => service.close().then(() => process.exit(0));
process.once('disconnect', stop);
process.once('SIGTERM', stop);
process.once('SIGINT', stop);
