import { rememberText } from './remember-text';

const CTP_USERNAME_KEY = 'ctp_username';
const CTP_REMEMBER_USERNAME_KEY = 'ctp_remember_username';
const CTP_LAST_SITE_KEY = 'ctp_last_site_id';

export interface RememberedAccount {
  readonly account: string;
  readonly remember: boolean;
  /** Nothing was ever stored here: the desktop host may know the account. */
  readonly useCredentialAccountFallback: boolean;
}

export function loadRememberedCtpAccount(): RememberedAccount {
  const stored = localStorage.getItem(CTP_REMEMBER_USERNAME_KEY);
  const remember = stored !== 'false';
  const account = remember ? (localStorage.getItem(CTP_USERNAME_KEY) ?? '') : '';
  return { account, remember, useCredentialAccountFallback: stored === null && account === '' };
}

/** The account's number only; passwords are never kept here. */
export function saveRememberedCtpAccount(account: string, isWanted: boolean): void {
  rememberText(CTP_REMEMBER_USERNAME_KEY, String(isWanted));
  if (!isWanted) localStorage.removeItem(CTP_USERNAME_KEY);
  else if (account) rememberText(CTP_USERNAME_KEY, account);
}

export const loadLastCtpSiteId = () => localStorage.getItem(CTP_LAST_SITE_KEY) ?? '';

export const saveLastCtpSiteId = (siteId: string) => rememberText(CTP_LAST_SITE_KEY, siteId);
