import { once } from 'node:events';
import { dirname, join } from 'node:path';
import { Worker } from 'node:worker_threads';
import type { GatewayAddress } from '@/local-market/control/gateway-address';

/**
 * Stands before the gateway and notes when orders arrive there: in a thread of its own, so that nothing of what
 * measures them delays them.
 */
export async function openRelay(gateway: GatewayAddress) {
  const thread = new Worker(join(dirname(process.argv[1]!), 'ladder-relay.js'), { workerData: gateway });
  const [port] = (await once(thread, 'message')) as [number];
  const orders: number[] = [];
  thread.on('message', (at: number) => orders.push(at));
  return {
    port,
    /** How long after a moment the next order arrived; undefined as long as none has. */
    orderAfter: (moment: number) => {
      const arrival = orders.find((at) => at > moment);
      return arrival === undefined ? undefined : arrival - moment;
    },
    close: () => void thread.terminate(),
  };
}
