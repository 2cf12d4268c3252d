import type { CtpSite } from '@/ctp-trading/records/catalog';
import { Listeners } from '@/shared-core/listeners';
import type { PasswordForm } from '../password/password-form';
import { loginSitesOf, pickDefaultLoginSiteId } from '../sites/trading-sites';
import type { CtpLoginForm, LoginFieldErrors } from './login-form';
import { applySiteListReadySnapshot, type CtpLoginStage, type CtpLoginStatus } from './login-status';
import type { SiteListState } from './login-view-state';
import { loadLastCtpSiteId } from './remembered-account';

export interface CtpLoginState {
  readonly status: CtpLoginStatus;
  readonly form: CtpLoginForm;
  readonly fieldErrors: LoginFieldErrors;
  readonly siteListState: SiteListState;
  readonly connectionSettingsError: string;
  readonly passwordForm: PasswordForm;
  readonly passwordChangeError: string;
  readonly isChangePasswordOpen: boolean;
}

/** What the login's parts know together, and what the dialog draws. */
export class LoginStore {
  #state: CtpLoginState;
  readonly #listeners = new Listeners<void>();

  constructor(initial: CtpLoginState) {
    this.#state = initial;
  }

  readonly getState = (): CtpLoginState => this.#state;

  readonly subscribe = (listener: () => void): (() => void) => this.#listeners.add(listener);

  change(part: Partial<CtpLoginState>): void {
    this.#state = { ...this.#state, ...part };
    this.#listeners.notify();
  }

  changeStatus(part: Partial<CtpLoginStatus>): void {
    this.change({ status: { ...this.#state.status, ...part } });
  }

  begin(stage: CtpLoginStage, message: string): void {
    this.changeStatus({ stage, type: 'connecting', isLoading: true, message });
  }

  /** Keeps the chosen line as long as it is listed. */
  takeSites(sites: readonly CtpSite[]): void {
    if (sites.length === 0) return;
    const { form, status } = this.#state;
    const isListed = loginSitesOf(sites).some(({ siteId }) => siteId === form.siteId);
    const siteId = isListed ? form.siteId : pickDefaultLoginSiteId(sites, loadLastCtpSiteId());
    this.change({
      siteListState: 'ready',
      status: applySiteListReadySnapshot(status),
      form: { ...form, siteId },
    });
  }
}
