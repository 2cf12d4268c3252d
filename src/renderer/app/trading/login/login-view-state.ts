import type { CtpSite } from '@/ctp-trading/records/catalog';
import { loginSitesOf } from '../sites/trading-sites';
import { enrichLoginErrorMessage } from './login-messages';
import { type CtpLoginStatus, derivePendingAction, type PendingAction } from './login-status';

/** "idle": nobody has asked for the sites. */
export type SiteListState = 'idle' | 'loading' | 'ready' | 'empty' | 'error';

export interface SiteSelectView {
  readonly label: string;
  readonly status: 'empty' | 'error' | 'loading' | 'unselected' | 'ready';
  /** Of the mark beside the label. */
  readonly toneClassName: string;
  readonly isSelectable: boolean;
}

export interface LoginViewInput {
  readonly status: CtpLoginStatus;
  readonly sites: readonly CtpSite[];
  readonly siteId: string;
  readonly siteListState: SiteListState;
  readonly connectionSettingsError: string;
  readonly passwordChangeError: string;
}

export interface CtpLoginViewState {
  readonly isLoginSubmitting: boolean;
  readonly connectionSettingsError: string;
  readonly loginErrorMessage: string;
  readonly siteSelect: SiteSelectView;
  readonly passwordChange: {
    readonly isChanging: boolean;
    readonly errorMessage: string;
    readonly submitLabel: string;
  };
}

const TONES = { grey: 'bg-muted-foreground', red: 'bg-destructive', green: 'bg-down' } as const;

/** What the login form shows, of all that is known. */
export function deriveCtpLoginViewState(input: LoginViewInput): CtpLoginViewState {
  const { status, siteId, connectionSettingsError, passwordChangeError } = input;
  const pendingAction = derivePendingAction(status.stage);
  const isChanging = pendingAction === 'changePassword';
  const hasPasswordChangeFailed = status.code === 'password-change-failed';
  const isLoginError =
    status.type === 'error' && !status.isLoading && !passwordChangeError && !hasPasswordChangeFailed;
  return {
    isLoginSubmitting: pendingAction === 'login',
    connectionSettingsError,
    loginErrorMessage:
      isLoginError && !connectionSettingsError ? enrichLoginErrorMessage(status.message, siteId) : '',
    siteSelect: deriveSiteSelect(input, pendingAction),
    passwordChange: {
      isChanging,
      errorMessage:
        passwordChangeError ||
        (hasPasswordChangeFailed ? enrichLoginErrorMessage(status.message, siteId) : ''),
      submitLabel: isChanging ? '处理中...' : '确定',
    },
  };
}

function deriveSiteSelect(input: LoginViewInput, pendingAction: PendingAction): SiteSelectView {
  const { status, sites, siteId, siteListState } = input;
  const loginSites = loginSitesOf(sites);
  const hasSites = loginSites.length > 0;
  const isEmpty =
    siteListState === 'empty' || status.code === 'no-sites' || (siteListState === 'ready' && !hasSites);
  const hasFailed =
    siteListState === 'error' || status.code === 'site-list-failed' || (!hasSites && status.type === 'error');
  const isConnecting = pendingAction === 'connecting';
  const selected = loginSites.find((site) => site.siteId === siteId);

  const none = {
    label: '暂无可用站点',
    status: 'empty',
    toneClassName: TONES.grey,
    isSelectable: false,
  } as const;
  if (isEmpty) return none;
  if (hasFailed) {
    return {
      label: '连接失败，无法加载站点',
      status: 'error',
      toneClassName: TONES.red,
      isSelectable: false,
    };
  }
  if (siteListState === 'loading' || isConnecting) {
    const label = isConnecting ? '正在连接服务器' : '正在加载站点';
    return { label, status: 'loading', toneClassName: TONES.grey, isSelectable: false };
  }
  if (selected) {
    return { label: selected.siteName, status: 'ready', toneClassName: TONES.green, isSelectable: true };
  }
  if (!hasSites) return none;
  return { label: '请选择站点', status: 'unselected', toneClassName: TONES.green, isSelectable: true };
}
