import { recordsIn } from '@/shared-core/records';
import { http } from '../client/api-client';
import { servicePath } from '../client/service-path';
import { type LayoutBody, type LayoutRecord, WORKSPACE_PATHS } from './workspace-contract';

export interface LayoutPlace {
  readonly id: string;
  readonly sort: number;
}

const layoutPath = (id: string) => servicePath(WORKSPACE_PATHS.layout, { id });

/**
 * The stored layouts of the signed-in user. None of it goes through the query cache: a tab that is built from an
 * old answer would be saved over what was stored since.
 */
export const layoutsApi = {
  list: async () => recordsIn(await http<LayoutRecord[]>({ path: WORKSPACE_PATHS.layouts })),
  create: (body: LayoutBody) => http<LayoutRecord>({ path: WORKSPACE_PATHS.layouts, method: 'POST', body }),
  update: (id: string, body: LayoutBody) => http<LayoutRecord>({ path: layoutPath(id), method: 'PUT', body }),
  remove: (id: string) => http({ path: layoutPath(id), method: 'DELETE' }),
  sort: (orders: readonly LayoutPlace[]) =>
    http({ path: WORKSPACE_PATHS.layoutsSort, method: 'PUT', body: { orders } }),
};

export type LayoutsApi = {
  readonly [Name in keyof typeof layoutsApi]: (typeof layoutsApi)[Name];
};
