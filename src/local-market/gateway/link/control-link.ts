import type { WebSocket } from 'ws';
import { type Fault, readFaults } from '../faults/fault';

export interface Controlled {
  misbehave(faults: readonly Fault[]): void;
}

/** Takes lists of faults, one JSON text each, and answers with "ok" or with what is wrong with them. */
export function answerControl(socket: WebSocket, { misbehave }: Controlled): void {
  socket.on('message', (bytes) => {
    try {
      misbehave(readFaults(JSON.parse(bytes.toString())));
      socket.send('ok');
    } catch (error) {
      socket.send(String(error));
    }
  });
}
