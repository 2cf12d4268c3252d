/*
 * Holds the form for asking the bank's balance and the card that shows the answer. The form reads
 * and writes the shared transfer desk, while the card is plain output from one balance record.
 * They are separate exports, so that the dialog can put its status line between them.
 */
import { Button } from '@/ui/Button';
import { BankSelectors } from './BankSelectors';
import { currencyLabel } from './bank-texts';
import { SecretFields } from './SecretFields';
import type { BankBalance } from './transfer-state';
import type { BankTransfer } from './use-transfer-desk';

/**
 * The passwords typed here are stored under the balance kind, apart from those of the two transfer
 * directions.
 */
export const BankAccountPanel = ({ transfer }: { transfer: BankTransfer }) => (
  <>
    <BankSelectors transfer={transfer} />
    <div className="grid grid-cols-2 gap-6">
      <SecretFields transfer={transfer} kind="balance" />
    </div>
    <Button
      size="sm"
      className="justify-self-start"
      disabled={transfer.areFieldsDisabled}
      onClick={() => void transfer.desk.queryBalance()}
    >
      查询银行余额
    </Button>
  </>
);

export function BankBalanceCard({ bankAccount, currencyId, bankUseAmount, bankFetchAmount }: BankBalance) {
  // Labels double as React keys and must stay distinct. Amounts are fixed to two decimals, so 12.5
  // reads 12.50, and are set in bold.
  const lines = [
    { label: '银行账号', text: bankAccount },
    { label: '银行可用余额', text: bankUseAmount.toFixed(2), isAmount: true },
    { label: '银行可取余额', text: bankFetchAmount.toFixed(2), isAmount: true },
    { label: '币种', text: currencyLabel(currencyId) },
  ];
  return (
    <dl className="grid grid-cols-[auto_1fr] gap-x-6 gap-y-1.5 rounded-md border bg-card p-3">
      {lines.map(({ label, text, isAmount }) => (
        <div key={label} className="contents">
          <dt className="text-muted-foreground">{label}</dt>
          <dd className={`text-right tabular-nums ${isAmount ? 'text-sm font-bold' : ''}`}>{text}</dd>
        </div>
      ))}
    </dl>
  );
}
