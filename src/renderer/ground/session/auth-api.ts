import { ACCOUNT_PATHS } from '@/http/account/account-contract';
import { type ApiRequest, http } from '@/http/client/api-client';
import type { AuthUser } from './auth-store';

/** Why an SMS code is sent. A code counts only for the scene that it was sent for. */
export type SmsScene = 'login' | 'register' | 'reset' | 'delete' | 'change_phone';

export interface CaptchaImage {
  image?: string;
  message?: string;
  captcha_token?: string;
  captchaToken?: string;
}
export interface SmsSent {
  smsToken?: string;
  sms_token?: string;
}
export interface SmsVerified {
  verifyToken?: string;
  message?: string;
}
export interface SignedIn {
  clientToken: string;
  user: AuthUser;
}

export interface UserProfile {
  nickname?: string;
  avatar?: string;
  phone?: string;
  profiles?: { basic?: Record<string, unknown> };
}

interface SignInBase {
  phone: string;
  captchaCode: string;
  clientType: string;
}
export interface PasswordLogin extends SignInBase {
  password: string;
}
export interface SmsLogin extends SignInBase {
  code: string;
}
export interface Registration extends SignInBase {
  password: string;
  code: string;
  share_invitation_token?: string;
  invitation_code?: string;
}

/** What the service handed out with the last captcha picture and SMS codes; later requests carry it along. */
let captchaToken: string | null = null;
/** How many pictures have been asked for, and which of them is the newest that has come. */
const captchas = { asked: 0, come: 0 };
const smsTokens = new Map<string, Promise<string | undefined>>();

function smsKey(phone = '', type = ''): string | null {
  return phone.trim() && type.trim() ? `${type.trim()}:${phone.trim()}` : null;
}

const withCaptchaToken = <B extends object>(body: B) => (captchaToken ? { ...body, captchaToken } : body);

/** An SMS may be there before the answer that names its token. */
async function withTokens<B extends { phone?: string }>(body: B, type?: string) {
  const withCaptcha = withCaptchaToken(body);
  const smsToken = await smsTokens.get(smsKey(body.phone, type) ?? '');
  return smsToken ? { ...withCaptcha, smsToken } : withCaptcha;
}

const post = <T>(path: string, body?: unknown, options?: Partial<ApiRequest>): Promise<T> =>
  http<T>({ path, method: 'POST', body, ...options });
const put = (path: string, body: unknown): Promise<unknown> => http({ path, method: 'PUT', body });

const WITH_COOKIES = { credentials: 'include' } as const;
/** Nobody who leaves waits longer for the service; here his session ends in any case. */
const SIGN_OUT_LIMIT_MS = 3000;

export const authApi = {
  async generateCaptcha(signal?: AbortSignal): Promise<CaptchaImage> {
    const mine = ++captchas.asked;
    const captcha = await http<CaptchaImage>({
      path: ACCOUNT_PATHS.captchaGenerate,
      signal,
      ...WITH_COOKIES,
    });
    // The picture of a form behind a dialog may come after the dialog's own.
    if (mine > captchas.come) {
      captchas.come = mine;
      captchaToken = captcha?.captcha_token ?? captcha?.captchaToken ?? null;
    }
    return captcha;
  },
  verifyCaptcha: (captchaCode: string) =>
    post(ACCOUNT_PATHS.captchaVerify, { captchaCode: captchaCode.toUpperCase() }, WITH_COOKIES),

  sendSmsCode(params: { phone: string; captchaCode: string; type?: SmsScene }): Promise<SmsSent> {
    const { phone, captchaCode, type = 'login' } = params;
    const body = withCaptchaToken({ phone, captchaCode, type });
    const answer = post<SmsSent>(ACCOUNT_PATHS.smsSend, body, WITH_COOKIES);
    const key = smsKey(phone, type);
    if (key) {
      const former = smsTokens.get(key);
      const token = answer.then(
        (sent) => sent?.smsToken ?? sent?.sms_token ?? former,
        () => former,
      );
      smsTokens.set(key, token);
    }
    return answer;
  },
  verifySmsCode: async (params: { phone: string; code: string; type?: SmsScene; captchaCode?: string }) =>
    post<SmsVerified>(ACCOUNT_PATHS.smsVerify, await withTokens(params, params.type), WITH_COOKIES),

  // These three end with their form: whoever has left it may have signed in as somebody else before the answer comes.
  loginWithPassword: (params: PasswordLogin, signal?: AbortSignal) =>
    post<SignedIn>(ACCOUNT_PATHS.loginPassword, withCaptchaToken(params), { ...WITH_COOKIES, signal }),
  loginWithSms: async (params: SmsLogin, signal?: AbortSignal) =>
    post<SignedIn>(ACCOUNT_PATHS.loginSms, await withTokens(params, 'login'), { ...WITH_COOKIES, signal }),
  register: async (params: Registration, signal?: AbortSignal) =>
    post<SignedIn>(ACCOUNT_PATHS.register, await withTokens(params, 'register'), { ...WITH_COOKIES, signal }),
  checkRegisterPhone: (params: { phone: string }) => post(ACCOUNT_PATHS.registerCheckPhone, params),
  /** Whether this device needs a human check for the phone before a sign-in. */
  checkLoginCaptchaRequired: (params: { phone: string }) =>
    post(ACCOUNT_PATHS.loginCaptchaRequired, params, WITH_COOKIES),
  resetPassword: (params: { phone: string; verifyToken: string; newPassword: string }) =>
    post(ACCOUNT_PATHS.resetPassword, params, WITH_COOKIES),
  logout: () =>
    post(ACCOUNT_PATHS.logout, undefined, {
      ...WITH_COOKIES,
      signal: AbortSignal.timeout(SIGN_OUT_LIMIT_MS),
    }),
  externalLogin: (params: ApiRequest['params']) =>
    http({ path: ACCOUNT_PATHS.externalLogin, params, includeClientId: false, ...WITH_COOKIES }),

  userInfo: () => http<{ user: AuthUser | null }>({ path: ACCOUNT_PATHS.authUser }),
  getUserProfile: (signal?: AbortSignal) =>
    http<{ user: UserProfile }>({ path: ACCOUNT_PATHS.userProfile, signal }),
  updateUserProfile: (data: { nickname: string; avatar: string; profile_data: Record<string, unknown> }) =>
    put(ACCOUNT_PATHS.userProfile, data),
  uploadUserAvatar: (formData: FormData) =>
    http<{ avatarUrl: string }>({ path: ACCOUNT_PATHS.userAvatar, method: 'POST', formData }),
  updateUserPassword: (data: { currentPassword: string; newPassword: string }) =>
    put(ACCOUNT_PATHS.userPassword, data),
  changeUserPhone: (data: { phone: string; verifyToken: string }) => put(ACCOUNT_PATHS.userPhone, data),
  deleteAccount: (data: { phone: string; verifyToken: string; captchaCode: string }) =>
    post(ACCOUNT_PATHS.deleteAccount, data, WITH_COOKIES),
};
