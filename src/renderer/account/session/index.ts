export { authActions, clientAuthSession } from './account-session';
export {
  authApi,
  type SignedIn,
  type SmsScene,
  type UserProfile,
} from './auth-api';
export { AUTH_MESSAGES, AUTH_SUCCESS_MESSAGES, DEFAULT_ERROR_MESSAGES } from './auth-messages';
export { type AuthUser, useAuthStore } from './auth-store';
export {
  CAPTCHA_CODE_LENGTH,
  clientValidate,
  isValidPhone,
  MAX_NICKNAME_LENGTH,
  validateAuthLogin,
  validateAuthRegister,
  validateAuthResetPassword,
  validateCaptchaCode,
} from './auth-validation';
export { closeSignedOutDetachedWindow } from './detached-window';
export { followSignOut } from './follow-sign-out';
export { invitationsApi } from './invitations-api';
export { onAuthSessionCleared } from './session-cleared';
export { notifyUnauthorizedFromApiError } from './unauthorized';
