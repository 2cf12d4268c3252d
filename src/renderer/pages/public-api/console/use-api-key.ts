import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { ANALYTICS_EVENTS } from '@/analytics/analytics-events';
import { dispatchAnalyticsEvent } from '@/analytics/product-events';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import { openApiConsoleApi, resolveConsoleApiKey } from '@/http/public-api/console-api';
import type { OpenApiConsoleStatus } from '@/http/public-api/public-api-contract';
import { useLifetime } from '@/ui/use-lifetime';
import { useAuthStore } from '../../../ground/session/auth-store';
import { maybeTrackPublicApiActivated } from '../access/portal-events';
import { forgetRememberedKey } from '../access/remembered-key';
import { settleKey } from '../access/settle-key';

const { KEY_GENERATE_SUCCEEDED, KEY_GENERATE_FAILED } = ANALYTICS_EVENTS.publicApi;

/** The signed-in user's key to the public data API. It is forgotten with the page. */
export function useApiKey() {
  const userId = useAuthStore(({ user }) => user?.id);
  const queryClient = useQueryClient();
  const queryKey = ['public-api', 'status', userId];
  const status = useQuery({
    queryKey,
    queryFn: () => openApiConsoleApi.getStatus(),
    retry: false,
    staleTime: 0,
    gcTime: 0,
  });
  const [isSubmitting, setIsSubmitting] = useState(false);
  /** Nobody has said whether the key on the screen still works. */
  const [isUnknown, setIsUnknown] = useState(false);
  const signal = useLifetime();
  const key = status.data && resolveConsoleApiKey(status.data);

  const change = async (request: () => Promise<OpenApiConsoleStatus>) => {
    setIsSubmitting(true);
    try {
      const onUnknown = () => {
        setIsUnknown(true);
        forgetRememberedKey();
      };
      const next = await settleKey(request, key, { signal, onUnknown });
      // A status that was asked for before still names the former key.
      await queryClient.cancelQueries({ queryKey });
      queryClient.setQueryData(queryKey, next);
    } finally {
      setIsSubmitting(false);
      setIsUnknown(false);
    }
  };

  const generate = async (via: 'manual' | 'auto') => {
    try {
      await change(openApiConsoleApi.generateKey);
      dispatchAnalyticsEvent(KEY_GENERATE_SUCCEEDED, { via });
      maybeTrackPublicApiActivated('key_generate');
      toast.success('API Key 已生成');
    } catch (failure) {
      const reason = failureMessage(failure, '请稍后重试');
      dispatchAnalyticsEvent(KEY_GENERATE_FAILED, { reason });
      toast.error('生成 API Key 失败', { description: reason });
    }
  };

  /** Whether there is a new key. */
  const replace = async (): Promise<boolean> => {
    try {
      await change(openApiConsoleApi.refreshKey);
      forgetRememberedKey();
      toast.success('API Key 已刷新', { description: '旧 Key 已失效，请改用新 Key。' });
      return true;
    } catch (failure) {
      toast.error('刷新 API Key 失败', { description: failureMessage(failure, '请稍后重试') });
      return false;
    }
  };

  return { status, key, isSubmitting, isUnknown, generate, replace };
}
