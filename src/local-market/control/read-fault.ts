import { type Fault, faultSchema } from '../gateway/faults/fault';

type Shape = Readonly<Record<string, { safeParse(value: unknown): { success: boolean; data?: unknown } }>>;

const shapes = new Map(faultSchema.options.map(({ shape }) => [shape.kind.value as string, shape as Shape]));

/** One line for each fault: its name, what it needs, and what it takes for granted. */
export function listFaults(): string[] {
  return [...shapes].map(([name, { kind: _name, ...fields }]) => {
    const settings = Object.entries(fields).map(([field, schema]) => {
      const { data } = schema.safeParse(undefined);
      return data === undefined ? `${field}=…` : `[${field}=${data}]`;
    });
    return [name.padEnd(17), ...settings].join(' ').trimEnd();
  });
}

/** "drop-ack", "on=order.new", "times=2"; undefined when no fault has that name. */
export function readFault([name = '', ...settings]: readonly string[]): Fault | undefined {
  const shape = shapes.get(name);
  if (!shape) return undefined;
  const fields = settings.map((setting): [string, unknown] => {
    const [field = '', ...rest] = setting.split('=');
    const text = rest.join('=');
    return [field, shape[field]?.safeParse(text).success ? text : Number(text)];
  });
  const unknown = fields.find(([field]) => !shape[field]);
  if (unknown) throw new Error(`${name} has no "${unknown[0]}".`);
  const { data, error } = faultSchema.safeParse({ kind: name, ...Object.fromEntries(fields) });
  if (error) throw new Error(`${name} needs: ${error.issues.map(({ path }) => path.join('.')).join(', ')}`);
  return data;
}
