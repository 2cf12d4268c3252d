/** An amount in whole cents: sums of prices carry the dust of their arithmetic. */
export const money = (amount: number) => Math.round(amount * 100) / 100;

/** Amounts as they are reported: whoever adds them up comes to the reported sum. */
export const inCents = <Amounts extends object>(amounts: Amounts): Amounts =>
  Object.fromEntries(Object.entries(amounts).map(([name, amount]) => [name, money(amount)])) as Amounts;

/** What has moved the account's money since the last settlement. */
export interface Ledger {
  readonly preBalance: number;
  readonly deposit: number;
  readonly withdraw: number;
  /** Futures only: option premiums move at once. */
  readonly closeProfit: number;
  readonly commission: number;
  /** Premiums received less premiums paid. */
  readonly premium: number;
}

export const openLedger = (preBalance: number): Ledger => ({
  preBalance,
  deposit: 0,
  withdraw: 0,
  closeProfit: 0,
  commission: 0,
  premium: 0,
});

/** What positions and working orders hold at the moment. */
export interface Claims {
  readonly positionProfit: number;
  readonly margin: number;
  readonly frozenMargin: number;
  readonly frozenCommission: number;
  /** Premiums of options that are being bought. */
  readonly frozenPremium: number;
}

export interface Funds {
  readonly balance: number;
  readonly available: number;
  /** What the bank may have back today: no profit that may still be lost. */
  readonly withdrawable: number;
}

export function balanceOf(ledger: Ledger, positionProfit: number): number {
  const { preBalance, deposit, withdraw, closeProfit, commission, premium } = ledger;
  return preBalance + deposit - withdraw + closeProfit + positionProfit + premium - commission;
}

export function fundsOf(ledger: Ledger, claims: Claims): Funds {
  const { closeProfit, premium } = ledger;
  const { positionProfit, margin, frozenMargin, frozenCommission, frozenPremium } = claims;
  const balance = balanceOf(ledger, positionProfit);
  const available = balance - margin - frozenMargin - frozenCommission - frozenPremium;
  const gains = Math.max(0, positionProfit) + Math.max(0, closeProfit) + Math.max(0, premium);
  return { balance, available, withdrawable: Math.max(0, available - gains) };
}
