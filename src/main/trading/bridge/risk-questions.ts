import type { RiskRequest } from '@/bridge';
import type { ShellWindow } from '@/desktop-shell';
import { sendToWindow } from '../../host/windows/send-to-window';

interface PendingQuestion {
  readonly senderId: number;
  readonly answer: (confirmed: boolean) => void;
}

/** Questions about orders, each for the window that sent the order. Whatever is not answered is a no. */
export class RiskQuestions {
  readonly #pending = new Map<string, PendingQuestion>();
  #lastRequestId = 0;

  ask(win: ShellWindow | undefined, request: RiskRequest): Promise<boolean> {
    if (!win || win.isDestroyed()) return Promise.resolve(false);
    this.#lastRequestId += 1;
    const requestId = String(this.#lastRequestId);
    return new Promise((answer) => {
      this.#pending.set(requestId, { senderId: win.id, answer });
      sendToWindow(win, 'onCtpRiskRequest', { requestId, request });
    });
  }

  reply(senderId: number, requestId: string, confirmed: boolean): void {
    const question = this.#pending.get(requestId);
    if (question?.senderId !== senderId) return;
    this.#pending.delete(requestId);
    question.answer(confirmed === true);
  }

  /** Whatever the user says now, nothing is sent any more. */
  withdraw(windows: readonly ShellWindow[]): void {
    for (const [requestId, { senderId }] of this.#pending) {
      const win = windows.find(({ id }) => id === senderId);
      if (win) sendToWindow(win, 'onCtpRiskRequest', { requestId, request: null });
    }
    this.decline();
  }

  /** The page that was asked is gone; without an id, all of them. */
  decline(senderId?: number): void {
    for (const [requestId, question] of this.#pending) {
      if (senderId !== undefined && question.senderId !== senderId) continue;
      this.#pending.delete(requestId);
      question.answer(false);
    }
  }
}
