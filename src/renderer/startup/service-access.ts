import { QueryClient } from '@tanstack/react-query';
import { getServiceSettings } from '@/bridge';
import { createRequestSignatureHeaders, initApiClient } from '@/http';
import { clientAuthSession } from '../account/session';
import { handleApiError } from './api-errors';

/** Origin of the Quorvane service, without a trailing slash. */
export const WEB_ORIGIN = getServiceSettings().webOrigin;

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
