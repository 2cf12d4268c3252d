/*
 * Renders the two drop-downs for the bank card and the currency. Both are controlled by the desk's
 * store, so a choice made in one view of the dialog is still there in another that shows the same
 * selectors.
 */
import { useId } from 'react';
import { Label } from '@/ui/Label';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import { transferCurrencies } from './bank-texts';
import type { BankTransfer } from './use-transfer-desk';

/** Which card, and which money. */
export function BankSelectors({ transfer }: { transfer: BankTransfer }) {
  const { desk, state, options, selected, areSelectorsDisabled } = transfer;
  const { setState } = desk.store;
  // Tells a failed bank query apart from an account without signed cards. While a query is running
  // the placeholder says so instead.
  const emptyText = state.failures.banks ? '查询签约银行失败' : '没有签约银行';
  // These are DOM ids that tie each label to its trigger, not the bankId and currencyId of a
  // record.
  const [bankId, currencyId] = [useId(), useId()];
  // The card list is also disabled when it is empty, whereas the currency stays selectable because
  // its options are fixed. With no card selected the value is an empty string, not undefined, so
  // the select stays controlled.
  return (
    <div className="grid grid-cols-[2fr_1fr] gap-3">
      <div className="grid gap-1">
        <Label htmlFor={bankId}>签约银行</Label>
        <Select
          value={selected?.key ?? ''}
          disabled={areSelectorsDisabled || options.length === 0}
          onValueChange={(selectedKey) => setState({ selectedKey })}
        >
          <SelectTrigger id={bankId} size="sm" className="w-full">
            <SelectValue placeholder={state.isQuerying ? '正在查询' : emptyText} />
          </SelectTrigger>
          <SelectContent>
            {options.map(({ key, label }) => (
              <SelectItem key={key} value={key}>
                {label}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </div>
      <div className="grid gap-1">
        <Label htmlFor={currencyId}>币种</Label>
        <Select
          value={state.currencyId}
          disabled={areSelectorsDisabled}
          onValueChange={(chosen) => setState({ currencyId: chosen })}
        >
          <SelectTrigger id={currencyId} size="sm" className="w-full">
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            {transferCurrencies.map(({ id, label }) => (
              <SelectItem key={id} value={id}>
                {label}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </div>
    </div>
  );
}
