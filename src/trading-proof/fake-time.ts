import { subscribe } from 'node:diagnostics_channel';
import type { Socket } from 'node:net';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { vi } from 'vitest';

const STEP_MS = 5;

const sockets = new Set<Socket>();
for (const channel of ['net.client.socket', 'net.server.socket']) {
  subscribe(channel, (message) => {
    const { socket } = message as { socket: Socket };
    sockets.add(socket);
    socket.once('close', () => sockets.delete(socket));
  });
}

/** Bytes, or the news of a new or a lost connection, are still on their way from one socket to the other. */
function isCarrying(): boolean {
  return [...sockets].some((socket) => {
    if (socket.connecting) return true;
    if (socket.isPaused()) return false;
    const peer = [...sockets].find(
      (other) => other.localPort === socket.remotePort && other.remotePort === socket.localPort,
    );
    return !peer || peer.bytesWritten > socket.bytesRead;
  });
}

/** Timers and dates belong to the test from now on; sockets go on in real time. */
export function takeOverTime(at: number): void {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
  vi.setSystemTime(at);
}

/** Time passes as slowly as the sockets need to carry a message there and back, however busy the machine is. */
async function step(): Promise<void> {
  while (isCarrying()) await nextTurn();
  await nextTurn();
  await nextTurn();
  vi.advanceTimersByTime(STEP_MS);
}

export async function pass(ms: number): Promise<void> {
  for (let passed = 0; passed < ms; passed += STEP_MS) await step();
}

/** Whether it came to this before the time was over. */
export async function waitUntil(condition: () => unknown, limitMs = 60_000): Promise<boolean> {
  for (let passed = 0; passed < limitMs; passed += STEP_MS) {
    if (condition()) return true;
    await step();
  }
  return Boolean(condition());
}

/** Lets time pass until the work is done. */
export async function complete<T>(work: Promise<T>): Promise<T> {
  let isDone = false;
  const settled = work.finally(() => {
    isDone = true;
  });
  settled.catch(() => {});
  await waitUntil(() => isDone);
  return isDone ? settled : Promise.reject(new Error('It never ended'));
}
