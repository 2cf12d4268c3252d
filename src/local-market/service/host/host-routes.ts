import { z } from 'zod';
import { HOST_PATHS } from '@/http/host/host-contract';
import { findSites, packSite } from '../../sites';
import { ServiceFailure, ValidationFailure } from '../failure';
import { open, type Route } from '../route';
import type { LogFolder } from './log-folder';

const listOf = (text: string | null) => (text ?? '').split(',').filter(Boolean);

function flagOf(text: string | null): boolean | undefined {
  if (text === null || text === 'true' || text === 'false')
    return text === null ? undefined : text === 'true';
  throw new ValidationFailure([{ loc: ['query', 'is_simulation'], msg: '应为 true 或 false' }]);
}

const downloadRecord = z.object({
  eventType: z.literal('update_downloaded'),
  platform: z.enum(['darwin', 'win32']),
  appVersion: z.string().optional(),
  toVersion: z.string(),
  forceUpdate: z.boolean(),
  deviceId: z.string().optional(),
});

/** What an installation asks for and tells by itself. The main process holds no client ticket. */
export function hostRoutes(logs: LogFolder): Route[] {
  return [
    open(
      'GET',
      'tarvik/sites-catalog',
      ({ query }) =>
        findSites({
          companyIds: listOf(query.get('company_ids')),
          siteId: query.get('site_id') ?? '',
          isSimulation: flagOf(query.get('is_simulation')),
        }).map(packSite),
      { unsigned: true },
    ),
    open(
      'POST',
      'tarvik/log-upload',
      async ({ form, origin }) => {
        const archive = form?.get('file');
        if (!(archive instanceof Blob)) throw new ServiceFailure(400, '未上传文件');
        return { downloadUrl: `${origin}/logs/${await logs.save(archive)}` };
      },
      { unsigned: true },
    ),
    // Nobody counts installations here.
    open('POST', HOST_PATHS.downloadRecord, () => null, { body: downloadRecord }),
  ];
}
