import { type BridgeCall, type BridgeHandlers, bridgeMembers } from '@/bridge';
import type { ChannelHandler, ShellChannels, ShellWindow } from '@/desktop-shell';

/** Answers every call of the bridge's table. */
export function registerBridge(channels: ShellChannels, handlers: BridgeHandlers<ShellWindow>): void {
  for (const [name, handler] of Object.entries(handlers)) {
    const { kind, channel } = bridgeMembers[name as BridgeCall];
    if (kind === 'sync') channels.handleSync(channel, handler as ChannelHandler);
    else if (kind === 'request') channels.handle(channel, handler as ChannelHandler);
    else channels.onMessage(channel, handler);
  }
}
