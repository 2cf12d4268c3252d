import { createHash } from 'node:crypto';
import { mkdirSync, rmSync } from 'node:fs';
import { connect, createServer, type Server } from 'node:net';
import { tmpdir, userInfo } from 'node:os';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';

const MOST_TRIES = 200;
const RETRY_MS = 20;

const turnOf = (address: string) => `${address}.turn`;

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
  for (let tries = 0; tries < MOST_TRIES; tries += 1, await delay(RETRY_MS)) {
    // Whoever had the turn was killed, too.
    if (tries === MOST_TRIES / 2) rmSync(turnOf(address), { recursive: true, force: true });
    const server =
      (await listen(address, onSecondStart)) ??
      ((await knock(address)) ? 'taken' : await replaceDeadLock(address, onSecondStart));
    if (server === 'taken') return null;
    if (server) return { release: () => new Promise((resolve) => server.close(() => resolve())) };
  }
  throw new Error(`The lock of ${userData} can be neither taken nor asked.`);
}

/**
 * Takes the place of a lock that a killed run has left. One start at a time: two would take away each other's. Null:
 * it is somebody else's turn.
 */
async function replaceDeadLock(address: string, onSecondStart: () => void): Promise<Server | 'taken' | null> {
  // Windows leaves none.
  if (process.platform === 'win32') return null;
  const turn = turnOf(address);
  try {
    mkdirSync(turn);
  } catch {
    return null;
  }
  try {
    if (await knock(address)) return 'taken';
    rmSync(address, { force: true });
    return await listen(address, onSecondStart);
  } finally {
    rmSync(turn, { recursive: true, force: true });
  }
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
