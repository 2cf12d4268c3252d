import { useSyncExternalStore } from 'react';
import { markCtpLoginStarted } from '@/analytics/product-events';
import { Listeners } from '@/shared-core/listeners';
import { resolveCtpLoginSource } from './login-source';

interface CtpLoginRequest {
  /** The feature that waits for the outcome. */
  readonly intentId?: string;
  /** False: a login dialog that is open already will do, with what was typed into it. */
  readonly fresh?: boolean;
}

type CtpLoginExecutor = (request: CtpLoginRequest & { readonly fresh: boolean }) => void;

export interface CtpFlowState {
  readonly loginDialogOpen: boolean;
  readonly loginIntent: { readonly id: string; readonly status: 'pending' | 'cancelled' } | null;
  /** Counts the logins that succeeded. */
  readonly authenticatedRevision: number;
}

/** Brings those who need a trading account together with whoever shows the login. */
export class CtpFlowCoordinator {
  #state: CtpFlowState = { loginDialogOpen: false, loginIntent: null, authenticatedRevision: 0 };
  readonly #listeners = new Listeners<void>();
  #executor: CtpLoginExecutor | undefined;

  readonly getState = (): CtpFlowState => this.#state;

  readonly subscribe = (listener: () => void): (() => void) => this.#listeners.add(listener);

  bind(executor: CtpLoginExecutor): () => void {
    this.#executor = executor;
    return () => {
      if (this.#executor === executor) this.#executor = undefined;
    };
  }

  execute(request: CtpLoginRequest = {}): void {
    const { intentId } = request;
    if (intentId) this.#change({ loginIntent: { id: intentId, status: 'pending' } });
    markCtpLoginStarted(resolveCtpLoginSource(intentId));
    this.#executor?.({ ...request, fresh: request.fresh !== false });
  }

  cancelLogin(): void {
    const { loginIntent } = this.#state;
    if (!loginIntent || loginIntent.status === 'cancelled') return;
    this.#change({ loginIntent: { ...loginIntent, status: 'cancelled' } });
  }

  setLoginDialogOpen(loginDialogOpen: boolean): void {
    if (loginDialogOpen !== this.#state.loginDialogOpen) this.#change({ loginDialogOpen });
  }

  notifyAuthenticated(): void {
    const authenticatedRevision = this.#state.authenticatedRevision + 1;
    this.#change({ authenticatedRevision, loginDialogOpen: false, loginIntent: null });
  }

  #change(part: Partial<CtpFlowState>): void {
    this.#state = { ...this.#state, ...part };
    this.#listeners.notify();
  }
}

/** The window's only one. */
export const ctpFlowCoordinator = new CtpFlowCoordinator();

export function useCtpFlowState(): CtpFlowState {
  return useSyncExternalStore(ctpFlowCoordinator.subscribe, ctpFlowCoordinator.getState);
}
