import { http } from '../client/api-client';
import { type DownloadRecord, HOST_PATHS } from './host-contract';

/** Nobody waits for it, and whether it arrives makes no difference to the user. */
export function reportTarvikDownloadRecord(record: DownloadRecord): void {
  http({ path: HOST_PATHS.downloadRecord, method: 'POST', body: record }).catch(() => {});
}
