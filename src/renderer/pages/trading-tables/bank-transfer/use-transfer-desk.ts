import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { useCtpTradingActions, useCtpTradingSessionView } from '../../../shared/trading/provider/hooks';
import { createTransferDesk, type TransferDesk } from './transfer-desk';
import { isTransferLocked, selectBank, type TransferDirection } from './transfer-state';

const NOTHING = () => {};

/** It remembers which card was chosen last. */
export function useTransferDesk(): TransferDesk {
  const actions = useCtpTradingActions();
  const [desk] = useState(() =>
    createTransferDesk({
      actions,
      listen: (listener) => getElectronAPI()?.onCtpBankTransferStage(listener) ?? NOTHING,
    }),
  );
  return desk;
}

/** The state of the open transfer dialog, and what can be done in it. */
export function useBankTransfer(desk: TransferDesk) {
  const { phase, gateTitle } = useCtpTradingSessionView();
  const isReady = phase === 'ready';
  useEffect(() => {
    desk.open();
    return desk.close;
  }, [desk]);
  useEffect(() => {
    if (isReady) return;
    desk.pause();
    return desk.resume;
  }, [isReady, desk]);

  const state = useStore(desk.store);
  const { options, selected } = selectBank(state);
  const isBusy = isTransferLocked(state) || state.isQuerying || !isReady;
  return {
    desk,
    state,
    /** Why nothing can be done at the moment; else empty. */
    gateTitle,
    options,
    selected,
    areSelectorsDisabled: isBusy,
    areFieldsDisabled: isBusy || !selected,
    isSubmitDisabled: (direction: TransferDirection) =>
      isBusy || !selected || !(state.amounts[direction] > 0),
  };
}

export type BankTransfer = ReturnType<typeof useBankTransfer>;
