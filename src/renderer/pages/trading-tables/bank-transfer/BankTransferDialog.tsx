/*
 * Frames the bank transfer views: tabs on top, one panel at a time, then a status line. The desk
 * comes in from the caller and its store holds the active view and the fields, so switching tabs
 * unmounts a panel without losing what was typed. Two effects link the dialog to the outside: one
 * loads the transfer list, the other reports whether a transfer is under way.
 */
import { useEffect, useEffectEvent } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { useNoteAnswer } from '../../../shared/order-tickets/questions/open-questions';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { BankAccountPanel, BankBalanceCard } from './BankAccountPanel';
import { BankTransferSerialPanel } from './BankTransferSerialPanel';
import { TransferPanel } from './TransferPanel';
import { TransferStatusBar } from './TransferStatusBar';
import type { TransferDesk } from './transfer-desk';
import { isTransferLocked } from './transfer-state';
import { useBankTransfer } from './use-transfer-desk';

/**
 * The keys are the values of the view field in the store, and as const keeps them literal for the
 * type check.
 */
const VIEWS = [
  { key: 'transfer', label: '资金转账' },
  { key: 'accounts', label: '银行账户' },
  { key: 'serials', label: '转账明细' },
] as const;

/**
 * Drops empty parts and the placeholder dash: name A with id 1001 gives A-1001, and a name of -
 * leaves 1001. It returns a string, so equal results compare as equal between state updates.
 */
const selectInvestor = ({ account }: TradingState) =>
  [account.investorName, account.accountId].filter((part) => part && part !== '-').join('-');

interface Props {
  desk: TransferDesk;
  onClose: () => void;
}

/** Moves money between the trader's bank and his futures account. */
export function BankTransferDialog({ desk, onClose }: Props) {
  const transfer = useBankTransfer(desk);
  const investor = useCtpTradingState(selectInvestor);
  const { state, gateTitle } = transfer;
  const { view, balance } = state;
  // Loads the list on each switch to that view, and again once a gate that blocked it has cleared.
  useEffect(() => {
    if (view === 'serials' && !gateTitle) void desk.refreshSerials();
  }, [view, gateTitle, desk]);
  // Wrapped as an effect event, so the effect below can call the newest function without depending
  // on it and running again whenever it changes.
  const noteAnswer = useEffectEvent(useNoteAnswer());
  const isUnderWay = isTransferLocked(state);
  // Runs on mount and on each change of the flag. What the call returns goes to React as the
  // effect's cleanup.
  useEffect(() => noteAnswer(isUnderWay), [isUnderWay]);

  // The dialog is open for as long as it is mounted, so closing it is up to the parent through
  // onClose. Without an investor there is no description, and aria-describedby is unset to match.
  return (
    <Dialog open onOpenChange={(isOpen) => !isOpen && onClose()}>
      <DialogContent
        className="max-w-2xl text-xs"
        // Only a decision closes it: a press beside it would drop what was typed.
        onInteractOutside={(event) => event.preventDefault()}
        {...(!investor && { 'aria-describedby': undefined })}
      >
        <DialogHeader>
          <DialogTitle>资金转账</DialogTitle>
          {investor && <DialogDescription>{investor}</DialogDescription>}
        </DialogHeader>
        <PillTabs items={VIEWS} activeKey={view} onChange={(key) => desk.store.setState({ view: key })} />
        {view === 'transfer' && <TransferPanel transfer={transfer} />}
        {view === 'accounts' && <BankAccountPanel transfer={transfer} />}
        {view === 'serials' && <BankTransferSerialPanel transfer={transfer} />}
        <TransferStatusBar transfer={transfer} />
        {view === 'accounts' && balance && <BankBalanceCard {...balance} />}
      </DialogContent>
    </Dialog>
  );
}
