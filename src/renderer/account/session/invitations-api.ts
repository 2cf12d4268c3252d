import { type ApiRequest, http } from '@/http/client/api-client';
import { SERVICE_PATHS } from '@/http/client/service-contract';

const post = <T>(path: string, body?: unknown): Promise<T> => http<T>({ path, method: 'POST', body });

export const invitationsApi = {
  /** The token that share links carry as `shareInvite`. */
  shareToken: () => post<{ token: string }>(SERVICE_PATHS.shareToken),
  validateShareToken: (token: string) => post(SERVICE_PATHS.shareTokenValidate, { token }),
  generate: () => post(SERVICE_PATHS.invitationsGenerate),
  validate: (code: string) =>
    http<{ valid?: boolean; invitation?: { inviter_id?: number | string } }>({
      path: `${SERVICE_PATHS.invitationsValidate}/${encodeURIComponent(code)}`,
    }),
  getStatus: () => http({ path: SERVICE_PATHS.invitations }),
  redeem: (code: string) => post(SERVICE_PATHS.invitationsRedeem, { code }),
  getHistory: (params?: ApiRequest['params']) => http({ path: SERVICE_PATHS.invitationsHistory, params }),
};
