import { orderFaults } from '../service/faults/fault-file';
import { serviceFaultSchema } from '../service/faults/service-faults';

export const SERVICE_FAULTS = `npm run market -- service path=<path>    lets requests of its service fail or wait, as in:

  service path=watchlist/items method=PUT status=500 times=2
  service path=flow-data ms=5000          answered late
  service path=tarvik/layouts/:id lost=true    done, but the answer is lost
  service path=b2b/v1/* status=503 reason=WARMING_UP
  service path=mqtt ms=20000              no live connection for so long`;

const NUMBERS = ['times', 'ms', 'status'];

/** "path=watchlist/items", "status=500" */
export function misbehaveService(dataFolder: string, settings: readonly string[]): string {
  const fields = settings.map((setting): [string, unknown] => {
    const [field = '', ...rest] = setting.split('=');
    const text = rest.join('=');
    return [field, NUMBERS.includes(field) ? Number(text) : text];
  });
  const { data, error } = serviceFaultSchema.safeParse(Object.fromEntries(fields));
  if (!data) {
    const wrong = error.issues.map(({ path }) => path.join('.')).join(', ');
    throw new Error(`Missing or wrong: ${wrong}\n\n${SERVICE_FAULTS}`);
  }
  orderFaults(dataFolder, [data]);
  return `The service will see to it: ${JSON.stringify(data)}`;
}
