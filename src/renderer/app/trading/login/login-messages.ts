import { isSimNowSiteId } from '../sites/trading-sites';

export const CTP_CONNECTION_ERROR = '连接服务器失败，请检查服务和端口';
export const CTP_SITES_CATALOG_ERROR = '站点获取失败，请检查网络后重新打开登录窗口';
export const BOOTSTRAP_FAILED = '会话初始化失败';
export const PASSWORD_CHANGE_FAILED = '密码修改失败';

const ILLEGAL_LOGIN = '不合法的登录';
const SIMNOW_ILLEGAL_LOGIN_HINT = '密码错误或SimNow账号注册未满72小时';

/** What the trading front means by its words, for which it has no codes; the first that fits. */
const CTP_LOGIN_ERROR_HINTS: readonly (readonly [text: string, hint: string])[] = [
  [ILLEGAL_LOGIN, '密码错误'],
  ['用户不活跃', '资金账号不正确'],
  ['Timed out waiting for Trader connection', 'SimNow站点不正确或网络异常'],
];

/** The trading front's words, and below them what they mean. */
export function enrichLoginErrorMessage(message: string, siteId: string): string {
  const [text, hint] = CTP_LOGIN_ERROR_HINTS.find(([part]) => message.includes(part)) ?? [];
  if (!hint) return message;
  const said = text === ILLEGAL_LOGIN && isSimNowSiteId(siteId) ? SIMNOW_ILLEGAL_LOGIN_HINT : hint;
  return `${message}\n（${said}）`;
}
