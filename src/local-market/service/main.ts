import { homedir } from 'node:os';
import { join } from 'node:path';
import { DEMO_ACCOUNT, startLocalService } from './local-service';

const { env } = process;
const sessionSeconds = Number(env.QUORVANE_TARVIK_LOCAL_SESSION_SECONDS);

const service = await startLocalService({
  dataFolder: env.QUORVANE_TARVIK_LOCAL_DATA ?? join(homedir(), '.quorvane-tarvik-local'),
  port: Number(env.QUORVANE_TARVIK_LOCAL_PORT) || 0,
  ...(sessionSeconds > 0 && { sessionLifetimeMs: sessionSeconds * 1000 }),
  deliverSms: (phone, code, scene) => console.log(`SMS to ${phone} (${scene}): ${code}`),
});

/** Whoever started the service hears where it is, and ends it by going away. */
process.send?.({ webOrigin: service.webOrigin, demo: DEMO_ACCOUNT });
if (!process.send) console.log(`${service.webOrigin}  ${DEMO_ACCOUNT.phone} / ${DEMO_ACCOUNT.password}`);

const stop = () => service.close().then(() => process.exit(0));
process.once('disconnect', stop);
process.once('SIGTERM', stop);
process.once('SIGINT', stop);
