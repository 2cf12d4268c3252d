/*
 * Shows deposit and withdrawal side by side beneath one shared choice of card and currency. Both
 * columns are the same component; the direction selects which amount and passwords in the desk's
 * store it edits and which transfer its button starts. Only the withdrawal gets a hint, built from
 * the account's quota and the amount typed.
 */
import { useId } from 'react';
import { OptionalNumberInput } from '@/components/number-input/OptionalNumberInput';
import { Button } from '@/ui/Button';
import { Label } from '@/ui/Label';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { BankSelectors } from './BankSelectors';
import { withdrawQuotaHint } from './bank-texts';
import { SecretFields } from './SecretFields';
import type { TransferDirection } from './transfer-state';
import type { BankTransfer } from './use-transfer-desk';

export function TransferPanel({ transfer }: { transfer: BankTransfer }) {
  const quota = useCtpTradingState(({ account }) => account.withdrawQuota);
  const warning = withdrawQuotaHint(quota, transfer.state.amounts.withdraw);
  // Empty parts are filtered out before joining. A quota of 500 without a warning gives 可取资金
  // 500.00; an unknown quota leaves only the warning, if there is one.
  const hint = [quota === undefined ? '' : `可取资金 ${quota.toFixed(2)}`, warning]
    .filter(Boolean)
    .join('。');
  return (
    <>
      <BankSelectors transfer={transfer} />
      <div className="grid grid-cols-2 gap-6">
        <Column transfer={transfer} direction="deposit" title="资金转入(入金)" hint="" />
        <Column transfer={transfer} direction="withdraw" title="资金转出(出金)" hint={hint} />
      </div>
    </>
  );
}

interface ColumnProps {
  transfer: BankTransfer;
  direction: TransferDirection;
  title: string;
  hint: string;
}

function Column({ transfer, direction, title, hint }: ColumnProps) {
  // The fields share one disabled flag, but the submit button is judged per direction.
  const { desk, state, areFieldsDisabled, isSubmitDisabled } = transfer;
  const id = useId();
  const amount = state.amounts[direction];
  // The store keeps 0 for no amount. Clearing the input reports undefined, which the default turns
  // into 0, and 0 goes back to the input as undefined, so the placeholder shows again. The hint
  // paragraph has a minimum height, which keeps the passwords of both columns level even when one
  // hint is empty.
  return (
    <section aria-label={title} className="flex flex-col gap-3">
      <h3 className="font-semibold">{title}</h3>
      <div className="grid gap-1">
        <Label htmlFor={id}>转账金额</Label>
        <OptionalNumberInput
          id={id}
          min={0}
          step={1}
          fractionDigits={2}
          placeholder="请输入转账金额"
          value={amount > 0 ? amount : undefined}
          disabled={areFieldsDisabled}
          onChange={(value = 0) =>
            desk.store.setState(({ amounts }) => ({ amounts: { ...amounts, [direction]: value } }))
          }
        />
        <p className="min-h-8 text-2xs text-muted-foreground">{hint}</p>
      </div>
      <SecretFields transfer={transfer} kind={direction} />
      <Button size="sm" disabled={isSubmitDisabled(direction)} onClick={() => void desk.transfer(direction)}>
        {title}
      </Button>
    </section>
  );
}
