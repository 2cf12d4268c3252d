/** A nested field by a path such as "bars[0].upColor", or the fallback where there is none. */
export function formatValue(record: unknown, path: string, fallback: unknown = '--'): unknown {
  let value = record;
  for (const key of path.match(/[^.[\]]+/g) ?? []) {
    if (typeof value !== 'object' || value === null || !Object.hasOwn(value, key)) return fallback;
    value = (value as Record<string, unknown>)[key];
  }
  return value ?? fallback;
}
