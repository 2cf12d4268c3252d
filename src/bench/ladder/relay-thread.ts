import type { AddressInfo } from 'node:net';
import { connect, createServer } from 'node:net';
import { parentPort, workerData } from 'node:worker_threads';
import type { GatewayAddress } from '@/local-market/control/gateway-address';

const { port, token } = workerData as GatewayAddress;

/** What the app has sent in a short message, which it masks as every browser does. */
function readFrame(frame: Buffer): string {
  const start = (frame[1]! & 0x7f) === 126 ? 4 : 2;
  const mask = frame.subarray(start, start + 4);
  return Buffer.from(frame.subarray(start + 4).map((byte, index) => byte ^ mask[index % 4]!)).toString();
}

const server = createServer((client) => {
  const gateway = connect(port, '127.0.0.1');
  for (const socket of [client, gateway]) {
    socket.setNoDelay(true);
    socket.on('error', () => socket.destroy());
  }
  client.once('data', (opening) => {
    // The app shows the key to its own gateway only.
    gateway.write(opening.toString('latin1').replace(/^GET \S*/, `GET /?token=${token}`), 'latin1');
    client.pipe(gateway).pipe(client);
    client.on('data', (frame) => {
      const at = performance.timeOrigin + performance.now();
      if (readFrame(frame).includes('"order.new"')) parentPort!.postMessage(at);
    });
  });
});
server.listen(0, '127.0.0.1', () => parentPort!.postMessage((server.address() as AddressInfo).port));
