/**
 * Keeps the runtime log to what concerns a trader: breaks of a session that was there, and one return for each
 * break.
 */
export class SessionLogGate {
  /** This window has seen a login since the session was last reset. */
  hasLoggedIn = false;
  #reconnectPending = false;

  noteDisconnection(): void {
    this.#reconnectPending = true;
  }

  /** The text for the return, if one is due. What breaks and recovers at once has not recovered yet. */
  takeReconnection(statusMessage: string, disconnectedNow: boolean): string | undefined {
    if (!this.#reconnectPending || disconnectedNow) return undefined;
    this.#reconnectPending = false;
    return statusMessage || '交易连接已恢复';
  }

  reset(): void {
    this.hasLoggedIn = false;
    this.#reconnectPending = false;
  }
}
