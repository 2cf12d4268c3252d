import type { Server } from 'node:http';
import { isCalledAsLocal } from '../local-names';
import type { LiveBroker } from './live-broker';

/** Leads each WebSocket connection to the broker that answers at its path. */
export function openSocketDoors(server: Server, doors: Readonly<Record<string, LiveBroker>>): void {
  server.on('upgrade', (request, socket, head) => {
    const { pathname } = new URL(request.url ?? '/', 'http://localhost');
    const broker = Object.hasOwn(doors, pathname) ? doors[pathname] : undefined;
    if (broker && isCalledAsLocal(request)) broker.accept(request, socket, head);
    else socket.end('HTTP/1.1 404 Not Found\r\nConnection: close\r\n\r\n');
  });
}
