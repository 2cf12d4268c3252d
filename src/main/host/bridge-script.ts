/*
 * Assembles the source text of a function that publishes settings, shell traits and the app's API
 * as fixed globals of a window.
 */
import {
  bridgeMembers,
  createElectronApi,
  SERVICE_SETTINGS_GLOBAL,
  type ServiceSettings,
  SHELL_TRAITS_GLOBAL,
} from '@/bridge';
import { WINDOW_CLOCK_SCRIPT } from '@/market-clock/window-clock';
import { AUTOMATION_SCRIPT } from './automation';

/** Source of the function that runs in every window before its page; the desktop shell hands it its transport. */
export function createBridgeScript(
  settings: ServiceSettings,
  {
    hasMovedClock = false,
    automated = false,
  }: { readonly hasMovedClock?: boolean; readonly automated?: boolean } = {},
): string {
  // createElectronApi goes in as its own source text, so it can use its two parameters and the
  // window's globals, but nothing from its module. Settings and members have to survive JSON.
  return `(transport) => {
  const publish = (name, value) => {
    Object.defineProperty(globalThis, name, { value: Object.freeze(value), enumerable: true });
  };
  ${hasMovedClock ? WINDOW_CLOCK_SCRIPT : ''}
  publish('${SERVICE_SETTINGS_GLOBAL}', ${JSON.stringify(settings)});
  publish('${SHELL_TRAITS_GLOBAL}', { framedWindows: !transport.capabilities.framelessWindows });
  publish('electronAPI', (${createElectronApi})(${JSON.stringify(bridgeMembers)}, transport));
  ${automated ? AUTOMATION_SCRIPT : ''}
}`;
}
