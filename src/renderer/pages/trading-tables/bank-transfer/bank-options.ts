/*
 * Turns the signed accounts into the cards offered for choice, with a readable bank name and a
 * masked number.
 */
import type { ContractBank, SignedBankAccount } from '@/ctp-trading/requests/bank-transfer';
import { maskBankAccount } from './bank-texts';

/** A bank card that the user can choose. */
export interface BankOption {
  readonly key: string;
  readonly label: string;
  readonly bankId: string;
  readonly bankAccount: string;
}

/**
 * A bank that is missing and a name that is only blanks both fall back to the id.
 */
export const bankName = (bankId: string, banks: readonly ContractBank[]): string =>
  banks.find((bank) => bank.bankId === bankId)?.bankName.trim() || bankId;

/** A card that is signed for several currencies is one card. */
export function mergeBankOptions(
  banks: readonly ContractBank[],
  accounts: readonly SignedBankAccount[],
): BankOption[] {
  const taken = new Set<string>();
  return accounts.flatMap(({ bankId, bankAccount }, index) => {
    // Currency is left out of this identity on purpose, so the same card signed twice matches.
    const card = `${bankId}|${bankAccount}`;
    if (!bankId || !bankAccount || taken.has(card)) return [];
    taken.add(card);
    const label = `${bankName(bankId, banks)} ${maskBankAccount(bankAccount)}`;
    // The index is that of the input list, skipped entries included, so a key holds only while
    // that order stays the same.
    return { key: `card-${index}`, label, bankId, bankAccount };
  });
}
