export { type BridgeTransport, createElectronApi, type ElectronApi, type InvokeCtp } from './electron-api';
export type * from './host-payloads';
export type {
  BridgeCall,
  BridgeEvent,
  BridgeEventPayload,
  BridgeHandlers,
} from './host-side';
export { bridgeMembers } from './members';
export {
  getServiceSettings,
  NO_SERVICES,
  SERVICE_SETTINGS_GLOBAL,
  type ServiceSettings,
} from './service-settings';
export { getShellTraits, SHELL_TRAITS_GLOBAL } from './shell-traits';
export type * from './trading-payloads';
