import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { useCtpTradingActions } from '../../../shared/trading/provider/hooks';
import { createTransferDesk } from './transfer-desk';
import { isTransferLocked, selectBank, type TransferDirection } from './transfer-state';

const NOTHING = () => {};

/** The state of the transfer dialog, and what can be done in it. */
export function useBankTransfer(isOpen: boolean) {
  const actions = useCtpTradingActions();
  const [desk] = useState(() =>
    createTransferDesk({
      actions,
      listen: (listener) => getElectronAPI()?.onCtpBankTransferStage(listener) ?? NOTHING,
    }),
  );
  useEffect(() => {
    if (!isOpen) return;
    desk.open();
    return desk.close;
  }, [isOpen, desk]);

  const state = useStore(desk.store);
  const { options, selected } = selectBank(state);
  const isBusy = isTransferLocked(state) || state.isQuerying;
  return {
    desk,
    state,
    options,
    selected,
    areSelectorsDisabled: isBusy,
    areFieldsDisabled: isBusy || !selected,
    isSubmitDisabled: (direction: TransferDirection) =>
      isBusy || !selected || !(state.amounts[direction] > 0),
  };
}

export type BankTransfer = ReturnType<typeof useBankTransfer>;
