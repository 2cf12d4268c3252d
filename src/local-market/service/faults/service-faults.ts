import { z } from 'zod';
import { ServiceFailure } from '../failure';

/**
 * A way in which the service can be made to misbehave. A list of them goes to it as JSON, from its start in the variable
 * QUORVANE_TARVIK_SERVICE_FAULTS, or while it runs by "npm run market -- service path=watchlist/items status=500".
 */
export const serviceFaultSchema = z.strictObject({
  /**
   * The requests that it happens to: "watchlist/items", "tarvik/layouts/:id" for any id, "b2b/v1/spreads/*" for all
   * below; "mqtt" for the live connection, which is then cut and stays away for `ms`.
   */
  path: z.string().min(1),
  method: z.enum(['GET', 'POST', 'PUT', 'DELETE']).optional(),
  /** How often it happens before all is well again. */
  times: z.int().positive().default(1),
  /** How long the request waits first. */
  ms: z.int().nonnegative().default(0),
  /** Refused with this status; without one it is answered as always, only late. */
  status: z.int().min(300).max(599).optional(),
  message: z.string().default('服务暂时不可用'),
  /** In the result of a refusal, as "session_revoked". */
  reason: z.string().optional(),
  /** The service does what it is asked, but its answer never arrives. */
  lost: z.stringbool().or(z.boolean()).default(false),
});

export type ServiceFault = z.output<typeof serviceFaultSchema>;

export const readServiceFaults = (value: unknown): ServiceFault[] => z.array(serviceFaultSchema).parse(value);

export const LIVE_PATH = 'mqtt';

export const refusalOf = ({ status = 500, message, reason }: ServiceFault): ServiceFailure =>
  new ServiceFailure(status, message, reason === undefined ? {} : { result: { reason } });

const escaped = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

function concerns({ path, method }: ServiceFault, asked: string, askedMethod: string): boolean {
  const segments = path
    .split('/')
    .map((segment) => (segment === '*' ? '.+' : segment.startsWith(':') ? '[^/]+' : escaped(segment)));
  return (!method || method === askedMethod) && new RegExp(`^${segments.join('/')}$`).test(asked);
}

/** The faults that are still to happen. */
export class ServiceFaults {
  #planned: readonly ServiceFault[] = [];

  add(fault: ServiceFault): void {
    this.#planned = [...this.#planned, fault];
  }

  /** The next fault of such a request, which has then happened once more. */
  take(method: string, path: string): ServiceFault | undefined {
    const fault = this.#planned.find((planned) => concerns(planned, path, method));
    this.#planned = this.#planned.flatMap((planned) => {
      if (planned !== fault) return planned;
      return planned.times > 1 ? { ...planned, times: planned.times - 1 } : [];
    });
    return fault;
  }
}
