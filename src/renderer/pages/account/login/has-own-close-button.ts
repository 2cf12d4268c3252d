import { getShellTraits } from '@/bridge';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';

/** Whether the login page closes its window itself; elsewhere the system's title bar does. */
export const hasOwnCloseButton = (): boolean =>
  !getShellTraits().framedWindows && getElectronAPI()?.getPlatform() !== 'darwin';
