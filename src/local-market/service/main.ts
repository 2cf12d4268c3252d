import { join } from 'node:path';
import { followMarket } from '@/market-clock/market-now';
import { localDataFolder } from '../data-folder';
import { DEMO_TRADING_LOGIN, NEW_TRADING_LOGIN } from '../gateway/demo-login';
import { watchFaults } from './faults/fault-file';
import { readServiceFaults } from './faults/service-faults';
import { DEMO_ACCOUNT, startLocalService } from './local-service';

/** A terminal that starts beside the service needs the processors more. */
const PREPARE_AFTER_MS = 2000;

const { env } = process;
const sessionSeconds = Number(env.QUORVANE_TARVIK_LOCAL_SESSION_SECONDS);
const version = env.QUORVANE_TARVIK_LOCAL_UPDATE;

const dataFolder = localDataFolder(env);

const service = await startLocalService({
  dataFolder,
  pictureFolder: join(import.meta.dirname, '..', 'renderer', 'shared-static'),
  port: Number(env.QUORVANE_TARVIK_LOCAL_PORT) || 0,
  now: followMarket(env),
  ...(sessionSeconds > 0 && { sessionLifetimeMs: sessionSeconds * 1000 }),
  socket: Number(env.QUORVANE_TARVIK_LOCAL_SOCKET) || undefined,
  update: {
    ...(version && { version, isForced: env.QUORVANE_TARVIK_LOCAL_UPDATE_FORCED === '1' }),
    signingKey: env.QUORVANE_TARVIK_LOCAL_UPDATE_SIGNING_KEY,
  },
  faults: readServiceFaults(JSON.parse(env.QUORVANE_TARVIK_SERVICE_FAULTS ?? '[]')),
  deliverSms: (phone, code, scene) => console.log(`SMS to ${phone} (${scene}): ${code}`),
});

/** Whoever started the service hears who can sign in, and ends it by going away. */
process.send?.({ demo: DEMO_ACCOUNT, trading: [DEMO_TRADING_LOGIN, NEW_TRADING_LOGIN] });
if (!process.send) console.log(`${service.webOrigin}  ${DEMO_ACCOUNT.phone} / ${DEMO_ACCOUNT.password}`);

// The terminal that it prints codes to may be gone. Whoever works with the service shall not lose it for that.
for (const output of [process.stdout, process.stderr]) output.on('error', () => {});

watchFaults(dataFolder, service.misbehave);
setTimeout(() => void service.prepare(), PREPARE_AFTER_MS);

const stop = () => service.close().then(() => process.exit(0));
process.once('disconnect', stop);
process.once('SIGTERM', stop);
process.once('SIGINT', stop);
