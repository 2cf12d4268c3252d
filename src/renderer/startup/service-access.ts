import { QueryClient } from '@tanstack/react-query';
import { initApiClient } from '@/http/client/api-client';
import { createRequestSignatureHeaders } from '@/http/client/salt-signature';
import { clientAuthSession } from '../account/session/account-session';
import { WEB_ORIGIN } from '../web-origin';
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

export const createQueryClient = () =>
  new QueryClient({
    defaultOptions: { queries: { staleTime: 60_000, gcTime: 300_000, refetchOnWindowFocus: false } },
  });
