/*
 * Sends a phone number with its SMS code and captcha answer to the auth service and turns the
 * reply into a form result.
 */
import { authApi, type SmsScene } from '../../../ground/session/auth-api';
import { DEFAULT_ERROR_MESSAGES } from '../../../ground/session/auth-messages';
import type { FormReply } from './use-auth-form';

export interface PhoneProof {
  phone: string;
  code: string;
  captchaCode: string;
}

export interface PhoneVerified extends FormReply {
  verifyToken?: string | undefined;
}

/** Trades an SMS code for the token that lets the user go on. */
export async function verifyPhone(type: SmsScene, proof: PhoneProof): Promise<PhoneVerified> {
  const { verifyToken, message } = await authApi.verifySmsCode({ ...proof, type });
  // Only a non-empty token counts as success; a rejected request is not caught here and reaches
  // the caller.
  if (verifyToken) return { success: true, verifyToken };
  return { success: false, message: message || DEFAULT_ERROR_MESSAGES.VERIFY_CODE };
}
