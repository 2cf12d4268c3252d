import { missingIfRefused } from '@/http/client/api-error';
import { authApi } from '../../../ground/session/auth-api';

/** Whether no account has the phone: only then does the service offer to register it. */
export const isPhoneFree = async (phone: string): Promise<boolean> =>
  (await authApi.checkRegisterPhone({ phone }).then(() => true, missingIfRefused)) ?? false;
