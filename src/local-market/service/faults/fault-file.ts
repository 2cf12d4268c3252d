import { readFileSync, watch, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { readServiceFaults, type ServiceFault } from './service-faults';

/** Through this file others tell a running service how to misbehave: it takes no such words from the network. */
const fileIn = (dataFolder: string) => join(dataFolder, 'service-faults.json');

interface Order {
  /** Tells two orders of the same faults apart. */
  id: number;
  faults: unknown;
}

function readOrder(file: string): Order | undefined {
  try {
    return JSON.parse(readFileSync(file, 'utf8')) as Order;
  } catch {
    // It is being written.
    return undefined;
  }
}

const writeOrder = (file: string, order: Order) =>
  writeFileSync(file, JSON.stringify(order), { mode: 0o600 });

/** Hands on every order from now on; keeps no process alive. */
export function watchFaults(dataFolder: string, add: (faults: ServiceFault[]) => void): void {
  const file = fileIn(dataFolder);
  writeOrder(file, { id: 0, faults: [] });
  let last = 0;
  watch(file, { persistent: false }, () => {
    const order = readOrder(file);
    if (!order || order.id === last) return;
    last = order.id;
    add(readServiceFaults(order.faults));
  });
}

export function orderFaults(dataFolder: string, faults: readonly ServiceFault[]): void {
  const file = fileIn(dataFolder);
  const last = readOrder(file);
  if (!last) throw new Error('No local service is running.');
  writeOrder(file, { id: last.id + 1, faults });
}
