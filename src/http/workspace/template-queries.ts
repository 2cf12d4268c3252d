import { queryOptions } from '@tanstack/react-query';
import { recordsIn } from '@/shared-core/records';
import { http } from '../client/api-client';
import { servicePath } from '../client/service-path';
import { type TemplateBody, type TemplateRecord, WORKSPACE_PATHS } from './workspace-contract';

export const tarvikTemplateKeys = {
  /** Every query of templates. */
  all: () => ['tarvik-templates'] as const,
  list: (userId: string) => [...tarvikTemplateKeys.all(), userId] as const,
};

export const tarvikTemplateQueries = {
  templates: (userId: string) =>
    queryOptions({
      queryKey: tarvikTemplateKeys.list(userId),
      queryFn: async () => recordsIn(await http<TemplateRecord[]>({ path: WORKSPACE_PATHS.templates })),
      enabled: userId !== '',
      // Another window may have saved one since.
      staleTime: 0,
    }),
};

const templatePath = (id: string) => servicePath(WORKSPACE_PATHS.template, { id });

export const tarvikTemplateMutations = {
  update: ({ templateId, template }: { templateId: string; template: TemplateBody }) =>
    http<TemplateRecord>({ path: templatePath(templateId), method: 'PUT', body: template }),
  delete: (templateId: string) => http({ path: templatePath(templateId), method: 'DELETE' }),
  /** Fails with status 404 when nobody has a template of that code. */
  importByCode: (code: string) =>
    http<TemplateRecord>({ path: WORKSPACE_PATHS.templatesImport, method: 'POST', body: { code } }),
  /** The service copies the layout as it stores it. */
  saveLayout: (body: { layoutId: string; name: string }) =>
    http<TemplateRecord>({ path: WORKSPACE_PATHS.templatesFromLayout, method: 'POST', body }),
};
