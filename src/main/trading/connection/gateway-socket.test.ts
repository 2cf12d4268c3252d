import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { expect, it } from 'vitest';
import { WebSocketServer } from 'ws';
import { createNodeWebSocket } from './gateway-socket';

it('stays open when a broker’s words end in half a character', async () => {
  const server = new WebSocketServer({ host: '127.0.0.1', port: 0 });
  await once(server, 'listening');
  server.on('connection', (client) => {
    const [start, end] = [Buffer.from('{"status_msg":"已撤'), Buffer.from('"}')];
    client.send(Buffer.concat([start.subarray(0, -1), end]), { binary: false });
    client.send('{}');
  });
  const socket = createNodeWebSocket(`ws://127.0.0.1:${(server.address() as AddressInfo).port}`);
  const heard: string[] = [];
  await new Promise<void>((resolve, reject) => {
    socket.onmessage = ({ data }) => {
      heard.push(JSON.parse(data).status_msg);
      if (heard.length === 2) resolve();
    };
    socket.onclose = ({ code }) => reject(new Error(`Closed with ${code}`));
  });
  expect(heard).toEqual(['已\ufffd', undefined]);
  socket.onclose = null;
  socket.close();
  server.close();
});
