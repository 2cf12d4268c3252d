import { z } from 'zod';
import { type Endpoint, validateEndpoint } from '../login/endpoint';

export const CTP_ACCOUNT_MAX_LENGTH = 32;

export const PASSWORD_CONFIRM_MISMATCH_ERROR = '两次输入的新密码不一致';

export interface PasswordForm {
  readonly account: string;
  readonly oldPassword: string;
  readonly newPassword: string;
  readonly confirmPassword: string;
}

export type PasswordFieldErrors = Readonly<Partial<Record<keyof PasswordForm, string>>>;

export const createPasswordForm = (account = ''): PasswordForm => ({
  account,
  oldPassword: '',
  newPassword: '',
  confirmPassword: '',
});

const changePasswordSchema = z
  .object({
    account: z
      .string()
      .min(1, '请输入simnow账号')
      .max(CTP_ACCOUNT_MAX_LENGTH, `资金账号不能超过${CTP_ACCOUNT_MAX_LENGTH}位`),
    oldPassword: z.string().min(1, '请输入旧密码'),
    newPassword: z.string().min(1, '请输入新密码'),
    confirmPassword: z.string().min(1, '请确认新密码'),
  })
  .refine((form) => form.newPassword === form.confirmPassword, {
    path: ['confirmPassword'],
    message: PASSWORD_CONFIRM_MISMATCH_ERROR,
  })
  .refine((form) => form.oldPassword !== form.newPassword, {
    path: ['newPassword'],
    message: '新密码不能与旧密码相同',
  });

/** The first message of each field, in the order of the rules. */
export function findPasswordFormErrors(form: PasswordForm): PasswordFieldErrors {
  const errors: Record<string, string> = {};
  for (const { path, message } of changePasswordSchema.safeParse(form).error?.issues ?? []) {
    errors[String(path[0])] ??= message;
  }
  return errors;
}

export type PasswordChangeValidation =
  | { readonly ok: true; readonly endpoint: Endpoint }
  | {
      readonly ok: false;
      readonly message: string;
      /** The field of the login form that is to blame, if one is. */
      readonly field?: 'server' | 'port' | 'siteId';
    };

/** A password can only be changed where the login form would log in. */
export function validatePasswordChangeForm(
  login: { readonly server: string; readonly port: string; readonly siteId: string },
  form: PasswordForm,
): PasswordChangeValidation {
  const [message] = Object.values(findPasswordFormErrors(form));
  if (message !== undefined) return { ok: false, message: message || '请填写所有字段' };
  const server = validateEndpoint(login);
  if (!server.ok) return server;
  if (!login.siteId) return { ok: false, field: 'siteId', message: '请选择 CTP 站点' };
  return server;
}
