import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import type { GatewayAddress } from '@/local-market/control/gateway-address';

/** What the app has sent in a short message, which it masks as every browser does. */
function readFrame(frame: Buffer): string {
  const start = (frame[1]! & 0x7f) === 126 ? 4 : 2;
  const mask = frame.subarray(start, start + 4);
  return Buffer.from(frame.subarray(start + 4).map((byte, index) => byte ^ mask[index % 4]!)).toString();
}

/** Stands before the gateway and notes when orders arrive there. */
export async function openRelay({ port, token }: GatewayAddress) {
  const orders: number[] = [];
  const sockets = new Set<Socket>();
  const server = createServer((client) => {
    const gateway = connect(port, '127.0.0.1');
    for (const socket of [client, gateway]) {
      socket.setNoDelay(true);
      socket.on('error', () => socket.destroy());
      sockets.add(socket);
    }
    client.once('data', (opening) => {
      // The app shows the key to its own gateway only.
      gateway.write(opening.toString('latin1').replace(/^GET \S*/, `GET /?token=${token}`), 'latin1');
      client.pipe(gateway).pipe(client);
      client.on('data', (frame) => {
        const at = performance.timeOrigin + performance.now();
        if (readFrame(frame).includes('"order.new"')) orders.push(at);
      });
    });
  });
  server.listen(0, '127.0.0.1');
  await once(server, 'listening');
  return {
    port: (server.address() as AddressInfo).port,
    /** How long after a moment the next order arrived; undefined as long as none has. */
    orderAfter: (moment: number) => {
      const arrival = orders.find((at) => at > moment);
      return arrival === undefined ? undefined : arrival - moment;
    },
    close() {
      server.close();
      for (const socket of sockets) socket.destroy();
    },
  };
}
