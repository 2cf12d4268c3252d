import { create } from 'zustand';
import { ApiError } from '@/http/client/api-error';
import { SERVICE_STATUS } from '@/http/client/service-contract';
import { useAuthStore } from './auth-store';
import { type AuthFailureDialogCopy, getAuthFailureDialogCopy, getAuthFailureReason } from './unauthorized';

/**
 * Why this window's session has ended without its user having asked for it, until somebody signs in again. A
 * start begins on the login page, where no dialog tells it.
 */
export const useEndedSession = create<{ readonly reason: AuthFailureDialogCopy | null }>()(() => ({
  reason: null,
}));

function explain(error: unknown): AuthFailureDialogCopy {
  if (error instanceof ApiError && error.status === SERVICE_STATUS.unauthorized) {
    return getAuthFailureDialogCopy(getAuthFailureReason(error.result), error.result);
  }
  return { title: '未能确认登录状态', description: '请检查网络连接，然后重新登录。' };
}

export const tellEndedSession = (error: unknown): void =>
  useEndedSession.setState({ reason: explain(error) });

useAuthStore.subscribe(({ user }) => {
  if (user && useEndedSession.getState().reason) useEndedSession.setState({ reason: null });
});
