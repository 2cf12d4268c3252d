import { once } from 'node:events';
import { WebSocket } from 'ws';
import type { Fault } from '../gateway/faults/fault';
import type { GatewayAddress } from './gateway-address';

/** Makes the gateway misbehave, over its control link. */
export async function misbehave(
  { port, token }: GatewayAddress,
  ...faults: readonly Partial<Fault>[]
): Promise<void> {
  const socket = new WebSocket(`ws://127.0.0.1:${port}/control?token=${token}`);
  await once(socket, 'open');
  socket.send(JSON.stringify(faults));
  const [answer] = await once(socket, 'message');
  socket.close();
  if (String(answer) !== 'ok') throw new Error(String(answer));
}
