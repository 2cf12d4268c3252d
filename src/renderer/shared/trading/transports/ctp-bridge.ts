import type { ElectronApi } from '@/bridge';
import type {
  OneWayCommand,
  RequestCommand,
  RequestCommandResult,
  RequestCommandType,
} from '@/ctp-trading/requests/trading-command';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { CTP_DESKTOP_ONLY_ERROR } from '../desktop-only';

/** Looked up at every call, so that a transport may be made before the window has its bridge. */
export function requireCtpElectronApi(): ElectronApi {
  const api = getElectronAPI();
  if (!api) throw new Error(CTP_DESKTOP_ONLY_ERROR);
  return api;
}

/** Completes with the main process's answer; a failure has been shown to the user already. */
export async function invoke<Type extends RequestCommandType>(
  command: { readonly type: Type } & RequestCommand<Type>,
): Promise<RequestCommandResult<Type>> {
  return requireCtpElectronApi().invokeCtp(command);
}

/** One way: what comes of it shows in the trading state, a failure as a notice. */
export function send(command: OneWayCommand): void {
  requireCtpElectronApi().sendCtp(command);
}
