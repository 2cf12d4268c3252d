import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { BROKER_PATH } from '@/http/live/live-contract';
import { PUBLIC_STREAM_PATH } from '@/http/public-api/public-api-contract';
import { SimulatedMarket } from '../market/simulated-market';
import { AccountBook } from './account/account-book';
import { AvatarFolder } from './account/avatar-folder';
import { type SmsScene, Verification } from './account/verification';
import { createBusinessApi } from './business/business-api';
import { LIVE_PATH, readServiceFaults, type ServiceFault, ServiceFaults } from './faults/service-faults';
import { serveFilm } from './films/film-folder';
import { serveHelpPage } from './help-page';
import { LogFolder } from './host/log-folder';
import { type TrialOptions, TrialRelease } from './host/trial-release';
import { createHttpServer, type ServedFile } from './http-server';
import { addressesAt } from './launch-settings';
import { serveLegalPage } from './legal-pages';
import { LiveBroker, TERMINALS } from './live/live-broker';
import { openSocketDoors } from './live/socket-doors';
import type { Look } from './market-view';
import { Belongings } from './personal/belongings';
import { demoDesk } from './personal/demo-desk';
import { demoWatchlist } from './personal/demo-watchlist';
import type { Layout } from './personal/layout-routes';
import { addToWatchlist } from './personal/watchlist-routes';
import { prepareDay } from './prepare-day';
import { CallLog } from './public-api/call-log';
import { addDemoCalls } from './public-api/demo-calls';
import { KeyRing } from './public-api/key-ring';
import { createDocumentation } from './public-api/openapi';
import { createPublicApi } from './public-api/public-api';
import { startPublicStream } from './public-api/public-stream';
import { ApiUsage } from './public-api/usage';
import { RecordFile } from './record-file';
import { createBusinessRoutes, createRoutes } from './routes';

export const DEMO_ACCOUNT = { phone: '13800138000', password: 'tarvik-demo' } as const;

export interface LocalServiceOptions {
  /** Where the records of users are kept. */
  dataFolder: string;
  /** The app's static pictures, which the tutorial films show. */
  pictureFolder?: string;
  port?: number;
  /** Descriptor of a socket that listens already; whoever has called it is answered once the service is up. */
  socket?: number | undefined;
  sessionLifetimeMs?: number;
  /** The moment at which the market stands. */
  now?: () => number;
  /** An update of the app to try out. */
  update?: TrialOptions;
  /** Ways in which it misbehaves from its start. */
  faults?: readonly ServiceFault[];
  deliverSms(phone: string, code: string, scene: SmsScene): void;
}

export interface LocalService {
  webOrigin: string;
  brokerUrl: string;
  /** Where the app learns of updates, and the key that signs them. */
  updates: { feed: string; publicKey: string };
  /** Gets ahead of the first questions about the market. */
  prepare(): Promise<void>;
  /** Plans faults, for whoever wants to see the terminal cope. */
  misbehave(faults: readonly Partial<ServiceFault>[]): void;
  close(): Promise<void>;
}

/** The web service of the simulated market, on loopback. */
export async function startLocalService(options: LocalServiceOptions): Promise<LocalService> {
  const { dataFolder, pictureFolder = '', deliverSms, now = () => Date.now() } = options;
  const market = new SimulatedMarket();
  const look: Look = () => ({ market, at: now() });

  const records = new RecordFile(join(dataFolder, 'records.json'));
  const accounts = new AccountBook(records, options.sessionLifetimeMs);
  const avatars = new AvatarFolder(join(dataFolder, 'avatars'));
  const logs = new LogFolder(join(dataFolder, 'logs'));
  const belongings = new Belongings(records);
  const release = new TrialRelease(options.update);
  const faults = new ServiceFaults();
  const callLog = new CallLog(join(dataFolder, 'api-calls.jsonl'));
  const keys = new KeyRing(belongings.kind('apiKeys'));
  const usage = new ApiUsage(callLog, look);
  const readDocument = createDocumentation(look);
  if (!accounts.findByPhone(DEMO_ACCOUNT.phone)) {
    const user = accounts.create({ ...DEMO_ACCOUNT, nickname: '演示用户' });
    for (const item of demoWatchlist(look())) addToWatchlist(belongings.kind('watchlist'), user, item);
    belongings.kind<Layout>('layouts').put(user, demoDesk());
    addDemoCalls(callLog, keys.provide(user).id, look());
  }

  const folders: Record<string, (name: string) => ServedFile | Promise<ServedFile>> = {
    avatars: (name) => avatars.read(name),
    films: (name) => serveFilm(pictureFolder, name),
    logs: (name) => logs.read(name),
    releases: (name) => release.read(name),
    tarvik: serveLegalPage,
    'tarvik-help': serveHelpPage,
  };
  const server = createHttpServer({
    accounts,
    faults,
    business: createBusinessApi(createBusinessRoutes(look)),
    publicApi: createPublicApi({ look, keys, usage, log: callLog, readDocument }),
    routes: createRoutes({
      look,
      keys,
      usage,
      accounts,
      avatars,
      logs,
      belongings,
      verification: new Verification(deliverSms),
      announceLayouts: (userId, clientId) => broker.announceLayouts(userId, clientId),
    }),
    async serveFile(path) {
      const [, folder = '', name = ''] = path.split('/');
      return Object.hasOwn(folders, folder) ? folders[folder]?.(name) : undefined;
    },
  });
  const broker = await LiveBroker.start(look, TERMINALS);
  const publicStream = await startPublicStream(look, keys);
  openSocketDoors(server, { [BROKER_PATH]: broker, [PUBLIC_STREAM_PATH]: publicStream });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject);
    if (options.socket) server.listen({ fd: options.socket }, resolve);
    else server.listen(options.port ?? 0, '127.0.0.1', resolve);
  });
  const { port } = server.address() as AddressInfo;
  const closing = new AbortController();
  const { webOrigin, brokerUrl, updateFeed } = addressesAt(port);

  const misbehave = (planned: readonly Partial<ServiceFault>[]) => {
    for (const fault of readServiceFaults(planned)) {
      if (fault.path === LIVE_PATH) broker.cut(fault.ms);
      else faults.add(fault);
    }
  };
  misbehave(options.faults ?? []);

  return {
    webOrigin,
    brokerUrl,
    updates: { feed: updateFeed, publicKey: release.publicKey },
    async prepare() {
      await prepareDay(look, closing.signal);
      // It answers every operation once, which takes seconds on a busy machine.
      if (!closing.signal.aborted) await readDocument();
    },
    misbehave,
    async close() {
      closing.abort();
      await Promise.all([broker.close(), publicStream.close()]);
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
      await Promise.all([records.flush(), callLog.close()]);
    },
  };
}
