import { QueryClient } from '@tanstack/react-query';
import { initApiClient } from '@/http/client/api-client';
import { ApiError } from '@/http/client/api-error';
import { createRequestSignatureHeaders } from '@/http/client/salt-signature';
import { SERVICE_STATUS } from '@/http/client/service-contract';
import { clientAuthSession } from '../../ground/session/account-session';
import { onAuthSessionCleared } from '../../ground/session/session-cleared';
import { WEB_ORIGIN } from '../../ground/window/web-origin';
import { handleApiError } from './api-errors';

export function configureApiClient() {
  initApiClient({
    baseURL: `${WEB_ORIGIN}/api`,
    credentials: 'include',
    getAuthToken: clientAuthSession.readAuthToken,
    getClientId: clientAuthSession.readDeviceId,
    createSignatureHeaders: (salt) => createRequestSignatureHeaders({ salt }),
    onError: handleApiError,
  });
}

const MOST_RETRIES = 3;

/** Who has asked too often does not ask again at once: the failure says how long to wait. */
const retry = (failures: number, error: Error): boolean =>
  failures < MOST_RETRIES && !(error instanceof ApiError && error.status === SERVICE_STATUS.tooManyRequests);

/**
 * Requests go out without a network, too: a service on this machine answers, and any other one fails as it does when it
 * is down. Left to wait for the network, pages would load for ever, and old figures stand there without a word.
 */
const networkMode = 'always';

export function createQueryClient(): QueryClient {
  const client = new QueryClient({
    defaultOptions: {
      queries: {
        staleTime: 60_000,
        gcTime: 300_000,
        refetchOnWindowFocus: false,
        refetchOnReconnect: true,
        retry,
        networkMode,
      },
      mutations: { networkMode },
    },
  });
  // With the network all that has failed is asked for again, be it something that is never renewed.
  window.addEventListener('online', () => {
    void client.refetchQueries({ type: 'active', predicate: ({ state }) => state.status === 'error' });
  });
  // Changes that wait behind a slow one would be made to the next user's account.
  onAuthSessionCleared(() => client.getMutationCache().clear());
  return client;
}
