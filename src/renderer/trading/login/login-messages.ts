/*
 * Holds the fixed texts of the login and sorts messages by the words found in them. Messages are
 * plain strings without a code, so each predicate looks for fragments, and one message may satisfy
 * several predicates. The hint for a refused login is added below the original words, which keeps
 * the enriched text recognisable to the same predicates.
 */
import { isSimNowSiteId } from '../sites/trading-sites';

export const CTP_CONNECTION_ERROR = '连接服务器失败，请检查服务和端口';
export const CTP_SITES_CATALOG_ERROR = '站点获取失败，请检查网络后重新启动';
export const BOOTSTRAP_FAILED = '会话初始化失败';
export const PASSWORD_CHANGE_FAILED = '密码修改失败';

const ILLEGAL_LOGIN = '不合法的登录';
const SIMNOW_ILLEGAL_LOGIN_HINT = '密码错误或SimNow账号注册未满72小时';

/** What the trading front means by its words; the first that fits. */
const CTP_LOGIN_ERROR_HINTS: readonly (readonly [text: string, hint: string])[] = [
  [ILLEGAL_LOGIN, '密码错误'],
  ['用户不活跃', '资金账号不正确'],
  ['Timed out waiting for Trader connection', 'SimNow站点不正确或网络异常'],
];

/** The trading front's words, and below them what they mean. */
export function enrichLoginErrorMessage(message: string, siteId: string): string {
  // Without a fitting entry both names are undefined, and the message goes back as it came.
  const [text, hint] = CTP_LOGIN_ERROR_HINTS.find(([part]) => message.includes(part)) ?? [];
  if (!hint) return message;
  // Only the illegal login has a second reading for SimNow; the other hints are the same for every
  // site.
  const said = text === ILLEGAL_LOGIN && isSimNowSiteId(siteId) ? SIMNOW_ILLEGAL_LOGIN_HINT : hint;
  return `${message}\n（${said}）`;
}

const containsAny =
  (...parts: string[]) =>
  (message: string) =>
    parts.some((part) => message.includes(part));

/**
 * The parts must stay in lower case, since the message is lowered before it is searched: "Invalid
 * Login" is found as "invalid login".
 */
const isRefusal = containsAny(ILLEGAL_LOGIN, '登录失败', 'login failed', 'invalid login');

export const isLoginFailureMessage = (message: string) => isRefusal(message.toLowerCase());
/**
 * The last part also lies within the text of a lost gateway, so such a message satisfies both
 * predicates.
 */
export const isConnectionOnlyMessage = containsAny('服务器连接成功', '正在连接服务器', '连接已断开');
export const isBootstrapFailureMessage = (message: string) => message.startsWith(BOOTSTRAP_FAILED);
export const isEmptySiteListMessage = containsAny('未发现 CTP 站点配置', '暂无可用站点');
export const isSiteListFailureMessage = containsAny('站点列表加载失败', '无法加载站点');
export const isPasswordChangeFailureMessage = containsAny(PASSWORD_CHANGE_FAILED);
/** The gateway itself is gone, not only a front behind it. */
export const isGatewayLostMessage = containsAny('服务器连接已断开');

const isProgress = containsAny('结算单', '正在恢复');
const isPasswordChangeStep = containsAny('正在修改密码', '密码修改', '已退出');

/**
 * Failures of the login and of the bootstrap count here too, so true doesn't mean that the login
 * is still under way.
 */
export const isLoginProgressMessage = (message: string) =>
  message.startsWith('正在') ||
  isProgress(message) ||
  isLoginFailureMessage(message) ||
  isBootstrapFailureMessage(message);

export const isPasswordChangeMessage = (message: string) =>
  isPasswordChangeStep(message) || isLoginFailureMessage(message);
