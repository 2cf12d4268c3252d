import { type LocalService, startLocalService } from '@/local-market/service/local-service';
import { parseDateTime } from '@/shared-core/clock';
import { withFolder } from './with-folder';

const BUSY_MORNING = parseDateTime('2026-03-18T10:48:23');

/** A clock that starts in the middle of a morning, when everything trades, and goes on. */
export function startMorning(): () => number {
  const started = performance.now();
  return () => BUSY_MORNING + performance.now() - started;
}

/** A service whose market is open. */
export const withService = <T>(work: (service: LocalService) => Promise<T>): Promise<T> =>
  withFolder(async (dataFolder) => {
    const service = await startLocalService({ dataFolder, now: startMorning(), deliverSms: () => {} });
    try {
      return await work(service);
    } finally {
      await service.close();
    }
  });
