import { createHash } from 'node:crypto';
import { mkdirSync, rmSync } from 'node:fs';
import { connect, createServer, type Server } from 'node:net';
import { tmpdir, userInfo } from 'node:os';
import { join } from 'node:path';

export interface InstanceLock {
  release(): Promise<void>;
}

/**
 * One app at a time works on a folder of user data. Answers the lock, or null when another app has it; that one
 * has then heard of this start.
 */
export async function lockInstance(
  userData: string,
  onSecondStart: () => void,
): Promise<InstanceLock | null> {
  const address = lockAddress(userData);
  for (let tries = 0; tries < 3; tries += 1) {
    const server = await listen(address, onSecondStart);
    if (server) {
      return { release: () => new Promise((resolve) => server.close(() => resolve())) };
    }
    if (await knock(address)) return null;
    // Nobody is behind it: a killed run has left it.
    if (process.platform !== 'win32') rmSync(address, { force: true });
  }
  throw new Error(`The lock of ${userData} can be neither taken nor asked.`);
}

/** Short, for the system cuts the names of sockets at about a hundred characters. */
function lockAddress(userData: string): string {
  const name = createHash('sha256').update(userData).digest('hex').slice(0, 16);
  if (process.platform === 'win32') return `\\\\.\\pipe\\quorvane-tarvik-${name}`;
  const inside = join(userData, 'app.lock');
  if (Buffer.byteLength(inside) < 100) return inside;
  const folder = join(tmpdir(), `quorvane-tarvik-${userInfo().uid}`);
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  return join(folder, name);
}

function listen(address: string, onSecondStart: () => void): Promise<Server | null> {
  return new Promise((resolve) => {
    const server = createServer((socket) => {
      socket.on('error', () => {});
      socket.end();
      onSecondStart();
    });
    server.once('error', () => resolve(null));
    server.listen(address, () => {
      server.unref();
      resolve(server);
    });
  });
}

function knock(address: string): Promise<boolean> {
  return new Promise((resolve) => {
    const socket = connect(address, () => {
      socket.end();
      resolve(true);
    });
    socket.once('error', () => resolve(false));
  });
}
