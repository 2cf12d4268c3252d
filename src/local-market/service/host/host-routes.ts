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

/** What the desktop host asks for by itself; it holds no client ticket. */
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
  ];
}
