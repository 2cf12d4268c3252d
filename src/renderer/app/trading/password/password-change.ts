import type { PasswordChangeResult } from '@/ctp-trading/records/session';
import type { CtpLoginDeps } from '../login/login-deps';
import type { LoginFieldErrors } from '../login/login-form';
import { enrichLoginErrorMessage, PASSWORD_CHANGE_FAILED } from '../login/login-messages';
import { createErrorStatus, derivePendingAction, INITIAL_LOGIN_STATUS } from '../login/login-status';
import type { LoginStore } from '../login/login-store';
import { createPasswordForm, PASSWORD_CONFIRM_MISMATCH_ERROR } from './password-form';

/** Something is missing before the change can be sent. */
export function refusePasswordChange(
  login: LoginStore,
  message: string,
  field?: keyof LoginFieldErrors,
): void {
  const { fieldErrors, passwordForm } = login.getState();
  login.change({
    passwordChangeError: message,
    ...(field && { fieldErrors: { ...fieldErrors, [field]: message } }),
    ...(message === PASSWORD_CONFIRM_MISMATCH_ERROR && {
      passwordForm: { ...passwordForm, newPassword: '', confirmPassword: '' },
    }),
  });
}

/** Tells the user of each result once. */
export class PasswordChangeResults {
  readonly #deps: CtpLoginDeps;
  readonly #login: LoginStore;
  #handledId: number;

  constructor(deps: CtpLoginDeps, login: LoginStore) {
    this.#deps = deps;
    this.#login = login;
    this.#handledId = deps.store.getState().passwordChangeResult.id;
  }

  take({ id, success, errorMsg, isUnknown }: PasswordChangeResult): void {
    // The count begins anew with a session that was reset.
    if (id < this.#handledId) this.#handledId = 0;
    if (success === null || id === this.#handledId) return;
    this.#handledId = id;
    if (success) this.#succeed();
    else this.#fail(isUnknown || !errorMsg ? errorMsg : `${PASSWORD_CHANGE_FAILED}: ${errorMsg}`);
  }

  #succeed(): void {
    const message = '密码修改成功，请使用新密码重新登录';
    this.#login.change({
      status: { ...INITIAL_LOGIN_STATUS, message },
      passwordChangeError: '',
      isChangePasswordOpen: false,
      passwordForm: createPasswordForm(),
      form: { ...this.#login.getState().form, password: '' },
    });
    this.#deps.notify.success(message);
  }

  #fail(reason: string): void {
    const message = enrichLoginErrorMessage(
      reason || PASSWORD_CHANGE_FAILED,
      this.#login.getState().form.siteId,
    );
    // Whoever did not wait for it has gone on to log in, which has an end of its own.
    if (derivePendingAction(this.#login.getState().status.stage) !== 'login') {
      this.#login.change({
        status: createErrorStatus(message, 'password-change-failed'),
        passwordChangeError: message,
      });
    }
    this.#deps.notify.error(message);
  }
}
