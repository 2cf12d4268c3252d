import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import { DATA_SOURCES } from '@/http/service-contract';
import { AccountBook } from './account/account-book';
import { accountRoutes } from './account/account-routes';
import { AvatarFolder } from './account/avatar-folder';
import { type SmsScene, Verification } from './account/verification';
import { createHttpServer } from './http-server';
import { RecordFile } from './record-file';

export const DEMO_ACCOUNT = { phone: '13800138000', password: 'tarvik-demo' } as const;

export interface LocalServiceOptions {
  /** Where the records of users are kept. */
  dataFolder: string;
  port?: number;
  sessionLifetimeMs?: number;
  deliverSms(phone: string, code: string, scene: SmsScene): void;
}

export interface LocalService {
  webOrigin: string;
  close(): Promise<void>;
}

/** The web service of the simulated market, on loopback. */
export async function startLocalService(options: LocalServiceOptions): Promise<LocalService> {
  const records = new RecordFile(join(options.dataFolder, 'records.json'));
  const accounts = new AccountBook(records, options.sessionLifetimeMs);
  const avatars = new AvatarFolder(join(options.dataFolder, 'avatars'));
  if (!accounts.findByPhone(DEMO_ACCOUNT.phone)) accounts.create({ ...DEMO_ACCOUNT, nickname: '演示用户' });

  const server = createHttpServer({
    accounts,
    routes: accountRoutes({
      accounts,
      avatars,
      verification: new Verification(options.deliverSms),
      streamSources: Object.values(DATA_SOURCES),
    }),
    serveFile: async (path) =>
      path.startsWith('/avatars/') ? avatars.read(path.slice('/avatars/'.length)) : undefined,
  });
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(options.port ?? 0, '127.0.0.1', resolve);
  });
  const { port } = server.address() as AddressInfo;

  return {
    webOrigin: `http://127.0.0.1:${port}`,
    async close() {
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
      await records.flush();
    },
  };
}
