/** The notices of one account that offer to do something with its orders: they mean nothing to the next one. */
export function createOffersOfAccount(dismiss: (noticeId: string) => void) {
  let accountId = '';
  let offers: string[] = [];
  return {
    note(noticeId: string): void {
      offers.push(noticeId);
    },
    /** This account is logged in. */
    begin(next: string): void {
      if (accountId !== '' && accountId !== next) {
        for (const noticeId of offers) dismiss(noticeId);
        offers = [];
      }
      accountId = next;
    },
  };
}
