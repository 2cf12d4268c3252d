/*
 * Prints the one status line beneath the active view, with an icon or a link to the transfer list
 * where the text calls for it.
 */
import { CircleAlertIcon } from 'lucide-react';
import { cn } from '@/ui/cn';
import { BALANCE_RUNNING, TRANSFER_DONE, TRANSFER_RUNNING } from './bank-texts';
import type { BankTransfer } from './use-transfer-desk';

const MARKED: readonly string[] = [TRANSFER_DONE, TRANSFER_RUNNING, BALANCE_RUNNING];

export function TransferStatusBar({ transfer: { desk, state, gateTitle } }: { transfer: BankTransfer }) {
  // A gate message goes before the status of the view; each view has its own.
  const text = gateTitle || state.statuses[state.view];
  if (!text) return null;
  // The outcome of the transfer is not known here, so the line turns to the warning colour and
  // links to the list, where the result can be looked up.
  const isUncertain =
    !gateTitle && state.view === 'transfer' && (state.lock === 'unknown' || state.lock === 'unanswered');
  const showSerials = () => desk.store.setState({ view: 'serials' });
  const link = (
    <button type="button" className="text-primary-ink hover:underline" onClick={showSerials}>
      转账明细
    </button>
  );
  // A finished transfer is recognised by its exact text and is rendered with the link inside the
  // sentence.
  return (
    <p
      role="status"
      className={cn(
        'flex items-center gap-1.5',
        state.isQuerying && 'text-muted-foreground',
        isUncertain && 'text-warning',
      )}
    >
      {(MARKED.includes(text) || isUncertain) && (
        <CircleAlertIcon aria-hidden="true" className="size-3.5 shrink-0" />
      )}
      {text === TRANSFER_DONE ? <span>转账成功 可至{link}查看</span> : <span>{text}</span>}
      {isUncertain && link}
    </p>
  );
}
