import {
  bridgeMembers,
  createElectronApi,
  SERVICE_SETTINGS_GLOBAL,
  type ServiceSettings,
  SHELL_TRAITS_GLOBAL,
} from '@/bridge';
import { shiftClock } from '@/market-clock/shift-clock';
import { AUTOMATION_SCRIPT } from './automation';

/** Source of the function that runs in every window before its page; the desktop shell hands it its transport. */
export function createBridgeScript(
  settings: ServiceSettings,
  {
    clockShiftMs = 0,
    automated = false,
  }: { readonly clockShiftMs?: number; readonly automated?: boolean } = {},
): string {
  return `(transport) => {
  const publish = (name, value) => {
    Object.defineProperty(globalThis, name, { value: Object.freeze(value), enumerable: true });
  };
  ${clockShiftMs === 0 ? '' : `(${shiftClock})(${clockShiftMs});`}
  publish('${SERVICE_SETTINGS_GLOBAL}', ${JSON.stringify(settings)});
  publish('${SHELL_TRAITS_GLOBAL}', { framedWindows: !transport.capabilities.framelessWindows });
  publish('electronAPI', (${createElectronApi})(${JSON.stringify(bridgeMembers)}, transport));
  ${automated ? AUTOMATION_SCRIPT : ''}
}`;
}
