/** Signing in and the account itself. */
export const ACCOUNT_PATHS = {
  captchaGenerate: 'captcha/generate',
  captchaVerify: 'captcha/verify',
  smsSend: 'sms/send',
  smsVerify: 'sms/verify',
  loginPassword: 'auth/login/password',
  loginSms: 'auth/login',
  loginCaptchaRequired: 'auth/login/captcha-required',
  register: 'auth/register',
  registerCheckPhone: 'auth/register/check-phone',
  resetPassword: 'auth/reset-password',
  logout: 'auth/logout',
  authUser: 'auth/user',
  deleteAccount: 'auth/delete-account',
  externalLogin: 'auth/external-login',
  userProfile: 'user/profile',
  userAvatar: 'user/avatar',
  userPassword: 'user/password',
  userPhone: 'user/phone',
} as const;

export const INVITATION_PATHS = {
  invitations: 'invitations',
  history: 'invitations/history',
  generate: 'invitations/generate',
  redeem: 'invitations/redeem',
  validate: 'invitations/validate/:code',
  shareToken: 'invitations/share-token',
  shareTokenValidate: 'invitations/share-token/validate',
} as const;
