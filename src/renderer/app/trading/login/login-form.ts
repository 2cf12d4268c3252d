import type { CtpSite } from '@/ctp-trading/records/catalog';
import { type Endpoint, validateEndpoint } from './endpoint';

export interface CtpLoginForm {
  /** Where the gateway listens; of no interest to whoever uses the one that came with the app. */
  readonly server: string;
  readonly port: string;
  readonly siteId: string;
  readonly account: string;
  readonly password: string;
  readonly rememberAccount: boolean;
}

type LoginField = 'server' | 'port' | 'siteId' | 'account' | 'password';
export type LoginFieldErrors = Readonly<Partial<Record<LoginField, string>>>;

export const createInitialFormData = ({ host, port }: Endpoint): CtpLoginForm => ({
  server: host,
  port: String(port),
  siteId: '',
  account: '',
  password: '',
  rememberAccount: true,
});

export type LoginValidation =
  | { readonly ok: true; readonly endpoint: Endpoint }
  | { readonly ok: false; readonly errors: LoginFieldErrors };

/** The broker knows accounts in plain characters; an input method may have left full-width ones. */
export const plainAccount = (typed: string): string => typed.normalize('NFKC').trim();

/** Everything that can be known before the broker is asked. */
export function validateLoginForm(form: CtpLoginForm, sites: readonly CtpSite[]): LoginValidation {
  const server = validateEndpoint(form);
  const site = sites.find(({ siteId }) => siteId === form.siteId);
  const errors: Partial<Record<LoginField, string>> = {};
  if (!server.ok) errors[server.field] = server.message;
  if (!site) errors.siteId = '请选择 CTP 站点';
  else if (/\s/.test(site.brokerId)) errors.siteId = '登录失败：CTP站点brokerId包含非法字符';
  if (!form.account.trim()) errors.account = '请输入资金账号';
  if (!form.password) errors.password = '请输入交易密码';
  return server.ok && Object.keys(errors).length === 0
    ? { ok: true, endpoint: server.endpoint }
    : { ok: false, errors };
}
