import { type BridgeEvent, type BridgeEventPayload, bridgeMembers } from '@/bridge';
import type { ShellWindow } from '@/desktop-shell';

/** Tells a window something over one of the bridge's events; a destroyed window hears nothing. */
export function sendToWindow<Name extends BridgeEvent>(
  win: ShellWindow,
  event: Name,
  ...payload: BridgeEventPayload<Name> extends void ? [] : [BridgeEventPayload<Name>]
): void {
  if (!win.isDestroyed()) win.send(bridgeMembers[event].channel, payload[0]);
}
