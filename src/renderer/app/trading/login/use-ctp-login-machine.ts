import { useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { toast } from '@/components/toast/toast';
import type { CtpSite } from '@/ctp-trading/records/catalog';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { useTradingCore } from '../../../shared/trading/provider/trading-context';
import { CtpLoginMachine } from './ctp-login-machine';
import type { CtpLoginState } from './login-store';
import { type CtpLoginViewState, deriveCtpLoginViewState } from './login-view-state';

/** A login as its dialogs use it: what there is to show, and the machine to act on. */
export interface CtpLogin {
  readonly machine: CtpLoginMachine;
  readonly state: CtpLoginState;
  readonly view: CtpLoginViewState;
  readonly sites: readonly CtpSite[];
}

const notify = {
  success: (text: string) => void toast.success(text),
  error: (text: string) => void toast.error(text),
};
const selectSites = ({ sites }: TradingState) => sites;

/** `enabled`: the login dialog is open. The machine lives as long as the component. */
export function useCtpLoginMachine(enabled: boolean): CtpLogin {
  const { store, sessionRuntime, actions } = useTradingCore('useCtpLoginMachine');
  const [machine] = useState(
    () => new CtpLoginMachine({ bridge: getElectronAPI(), store, sessionRuntime, actions, notify }),
  );
  useEffect(() => machine.follow(), [machine]);
  useEffect(() => (enabled ? machine.open() : undefined), [machine, enabled]);

  const state = useSyncExternalStore(machine.store.subscribe, machine.store.getState);
  const sites = useCtpTradingState(selectSites);
  const view = useMemo(
    () => deriveCtpLoginViewState({ ...state, siteId: state.form.siteId, sites }),
    [state, sites],
  );
  return { machine, state, view, sites };
}
