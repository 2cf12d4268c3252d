/*
 * Lays a partial theme over a complete one and returns a new object, leaving both inputs as they
 * were. The recursion follows the base's keys, so the result keeps the base's shape.
 */
import type { ChartTheme } from '../contract';

/** Some of a record's members, at any depth; a list stands for the whole list. */
export type Overrides<T> = T extends readonly unknown[]
  ? T
  : T extends object
    ? { [K in keyof T]?: Overrides<T[K]> }
    : T;
type Tree = Record<string, unknown>;

const isRecord = (value: unknown): value is Tree =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

function merge(base: unknown, override: unknown, path: string): unknown {
  // Cloned so that the result shares no nested object with the base.
  if (override === undefined) return structuredClone(base);
  if (Array.isArray(override)) return [...override];
  if (!isRecord(base) || !isRecord(override)) return override;
  const pathOf = (key: string) => (path === '' ? key : `${path}.${key}`);
  // Checked before merging, since a key the base lacks would otherwise be dropped without notice.
  const unknown = Object.keys(override).find((key) => !(key in base));
  if (unknown !== undefined) throw new RangeError(`Unknown theme color at theme.colors.${pathOf(unknown)}`);
  return Object.fromEntries(
    Object.entries(base).map(([key, value]) => [key, merge(value, override[key], pathOf(key))]),
  );
}

export const mergeTheme = (base: ChartTheme, override?: Overrides<ChartTheme>): ChartTheme =>
  merge(base, override, '') as ChartTheme;
