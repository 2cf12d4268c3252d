interface PendingReply<Reply, Context> {
  readonly context: Context;
  readonly resolve: (reply: Reply) => void;
  readonly timer: ReturnType<typeof setTimeout>;
}

/**
 * Callers that wait for an answer of the gateway, by the id of their request. Each gets exactly one reply:
 * the answer, that of its time-out or that of the end of the session, whichever comes first.
 */
export class PendingReplies<Reply, Context = undefined> {
  readonly #entries = new Map<string, PendingReply<Reply, Context>>();

  wait(key: string, context: Context, timeoutMs: number, onTimeout: () => Reply): Promise<Reply> {
    return new Promise((resolve) => {
      const timer = setTimeout(() => this.settle(key, onTimeout), timeoutMs);
      this.#entries.set(key, { context, resolve, timer });
    });
  }

  get(key: string): Context | undefined {
    return this.#entries.get(key)?.context;
  }

  /** Yields whether anybody still waited under this key. */
  settle(key: string, reply: (context: Context) => Reply): boolean {
    const entry = this.#entries.get(key);
    if (!entry) return false;
    this.#entries.delete(key);
    clearTimeout(entry.timer);
    entry.resolve(reply(entry.context));
    return true;
  }

  settleAll(reply: (context: Context, key: string) => Reply): void {
    for (const key of [...this.#entries.keys()]) this.settle(key, (context) => reply(context, key));
  }
}
