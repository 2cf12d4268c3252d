import { INVITATION_PATHS } from '@/http/account/account-contract';
import { type ApiRequest, http } from '@/http/client/api-client';
import { servicePath } from '@/http/client/service-path';

const post = <T>(path: string, body?: unknown): Promise<T> => http<T>({ path, method: 'POST', body });

export const invitationsApi = {
  /** The token that share links carry as `shareInvite`. */
  shareToken: () => post<{ token: string }>(INVITATION_PATHS.shareToken),
  validateShareToken: (token: string) => post(INVITATION_PATHS.shareTokenValidate, { token }),
  generate: () => post(INVITATION_PATHS.generate),
  validate: (code: string) =>
    http<{ valid?: boolean; invitation?: { inviter_id?: number | string } }>({
      path: servicePath(INVITATION_PATHS.validate, { code }),
    }),
  getStatus: () => http({ path: INVITATION_PATHS.invitations }),
  redeem: (code: string) => post(INVITATION_PATHS.redeem, { code }),
  getHistory: (params?: ApiRequest['params']) => http({ path: INVITATION_PATHS.history, params }),
};
