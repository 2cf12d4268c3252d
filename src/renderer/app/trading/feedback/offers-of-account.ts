/** The notices of one account that offer to do something with its orders: they mean nothing to the next one. */
export function createOffersOfAccount(dismiss: (noticeId: string) => void) {
  let accountId = '';
  /** Those of the account above, and those that have come since its session ended: a login has its own to tell. */
  let former: string[] = [];
  let latest: string[] = [];
  return {
    note(noticeId: string): void {
      latest.push(noticeId);
    },
    /** Nobody is logged in, or not quite yet. */
    end(): void {
      former = [...former, ...latest];
      latest = [];
    },
    begin(next: string): void {
      if (accountId === next) latest = [...former, ...latest];
      else for (const noticeId of former) dismiss(noticeId);
      former = [];
      accountId = next;
    },
  };
}
