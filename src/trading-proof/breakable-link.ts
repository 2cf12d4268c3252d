import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';

/** What a break swallows before the link is gone. */
export type Loss = 'nothing' | 'requests' | 'answers';

export interface BreakableLink {
  readonly port: number;
  /** From now on one direction carries nothing any more, though nobody notices. */
  lose(loss: Loss): void;
  cut(): void;
  close(): void;
}

/** Stands between the terminal and its gateway, and breaks when it is told to. */
export async function openBreakableLink(gatewayPort: number): Promise<BreakableLink> {
  const sockets = new Set<Socket>();
  let loss: Loss = 'nothing';

  const forward = (from: Socket, to: Socket, kind: Loss) => {
    sockets.add(from);
    from.on('data', (bytes) => {
      if (loss !== kind) to.write(bytes);
    });
    from.on('error', () => {});
    from.on('close', () => {
      sockets.delete(from);
      to.destroy();
    });
  };
  const cut = () => {
    for (const socket of sockets) socket.destroy();
    loss = 'nothing';
  };

  const server = createServer((terminal) => {
    const gateway = connect({ host: '127.0.0.1', port: gatewayPort, noDelay: true });
    terminal.setNoDelay(true);
    forward(terminal, gateway, 'requests');
    forward(gateway, terminal, 'answers');
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  return {
    port: (server.address() as AddressInfo).port,
    lose: (kind) => {
      loss = kind;
    },
    cut,
    close: () => {
      cut();
      server.close();
    },
  };
}
