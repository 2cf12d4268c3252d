import { useEffect } from 'react';
import { useLocation } from 'react-router';
import { addTarvikBreadcrumb } from '@/analytics/breadcrumbs';
import { syncTarvikObservabilityIdentity } from '@/analytics/observability';
import { useAuthStore } from '../ground/session/auth-store';

/** Lets error reports and usage events know who is signed in and which pages led there. */
export function TarvikObservabilitySync() {
  const userId = useAuthStore((state) => (state.isAuthenticated ? state.user?.id : undefined));
  useEffect(() => syncTarvikObservabilityIdentity(userId), [userId]);

  const { pathname, search, hash } = useLocation();
  useEffect(() => {
    addTarvikBreadcrumb({ type: 'navigation', name: pathname + search + hash, status: 'success' });
  }, [pathname, search, hash]);
  return null;
}
