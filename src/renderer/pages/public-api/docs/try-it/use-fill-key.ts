/*
 * Fetches the account's Public API key and hands it to a form field through a callback. A click
 * passes the sign-in check first, then asks the console API for the key, which is generated when
 * the account has none but is eligible. The answer is used only while the component's lifetime
 * signal is live and the field still holds what it held at the click. Dropped answers are not
 * reported.
 */
import { useState } from 'react';
import { ANALYTICS_EVENTS } from '@/analytics/analytics-events';
import { dispatchAnalyticsEvent } from '@/analytics/product-events';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import { openApiConsoleApi, resolveConsoleApiKey } from '@/http/public-api/console-api';
import { useLatest } from '@/ui/use-latest';
import { useLifetime } from '@/ui/use-lifetime';
import { useNavigation } from '../../../../ground/navigation/navigation';
import { SIGN_IN_PATHS } from '../../../../ground/navigation/paths';
import { useAuthStore } from '../../../../ground/session/auth-store';
import { whileSignedIn } from '../../../../ground/session/while-signed-in';
import { maybeTrackPublicApiActivated } from '../../access/portal-events';
import { settleKey } from '../../access/settle-key';

const { TRYIT_FILL_KEY_CLICKED, KEY_GENERATE_SUCCEEDED } = ANALYTICS_EVENTS.publicApi;

const report = (result: 'filled' | 'need_login' | 'no_key') =>
  dispatchAnalyticsEvent(TRYIT_FILL_KEY_CLICKED, { result });

/** The key that the account has, or a new one when it may have one. */
async function fetchKey(signal: AbortSignal): Promise<{ key: string | undefined; eligible: boolean }> {
  const status = await whileSignedIn(openApiConsoleApi.getStatus());
  const key = resolveConsoleApiKey(status);
  // An existing key is returned even when the account is not eligible. Only an eligible account
  // without a key goes on to generate one.
  if (key || !status.eligible) return { key, eligible: status.eligible };
  const created = await settleKey(openApiConsoleApi.generateKey, undefined, { signal });
  const made = resolveConsoleApiKey(created);
  // Both events wait for a key in the answer, so a generate call that brings none is not counted.
  if (made) {
    dispatchAnalyticsEvent(KEY_GENERATE_SUCCEEDED, { via: 'auto' });
    maybeTrackPublicApiActivated('key_generate');
  }
  return { key: made, eligible: created.eligible };
}

/** Puts the signed-in user's own key into a field, unless he has changed it before the key comes. */
export function useFillKey(typed: string, onKey: (key: string) => void) {
  const latest = useLatest(typed);
  const [isFetching, setIsFetching] = useState(false);
  const { push } = useNavigation();
  const { isAuthenticated, loading } = useAuthStore();
  const signal = useLifetime();

  const fillKey = async () => {
    // While the auth store loads, a click does nothing, rather than sending a user who may be
    // signed in to the login page.
    if (loading || isFetching) return;
    if (!isAuthenticated) {
      report('need_login');
      toast.warning('请先登录', { description: '登录后可一键填入你的 API Key' });
      push(SIGN_IN_PATHS.login);
      return;
    }
    setIsFetching(true);
    try {
      // `typed` belongs to the render of the click, while `latest` follows later renders. Click at
      // "ab", type on to "abc", and the key is dropped.
      const { key, eligible } = await fetchKey(signal);
      // An answer that comes after its reader has gone is dropped.
      if (signal.aborted || latest.current !== typed) return;
      if (key) onKey(key);
      else {
        const description = eligible ? '请稍后重试' : '当前账号暂无 Public API 权限';
        toast.error('暂无可用 API Key', { description });
      }
      report(key ? 'filled' : 'no_key');
    } catch (failure) {
      if (signal.aborted) return;
      // A failure counts as no_key too.
      report('no_key');
      toast.error('获取 API Key 失败', { description: failureMessage(failure, '请稍后重试') });
    } finally {
      // Runs after the early returns as well, so the next click is accepted.
      setIsFetching(false);
    }
  };
  return { fillKey, isFetching };
}
