import { useQueryClient } from '@tanstack/react-query';
import { useCallback } from 'react';
import { tarvikTemplateQueries } from '@/http/workspace/template-queries';
import type { TemplateRecord } from '@/http/workspace/workspace-contract';
import { useAuthStore } from '../../../ground/session/auth-store';

/** Asks the service for the user's templates as they are now; whoever lists them shows these, too. */
export function useLoadTemplates(): () => Promise<readonly TemplateRecord[]> {
  const queries = useQueryClient();
  const userId = useAuthStore(({ user }) => String(user?.id ?? ''));
  return useCallback(() => queries.fetchQuery(tarvikTemplateQueries.templates(userId)), [queries, userId]);
}
