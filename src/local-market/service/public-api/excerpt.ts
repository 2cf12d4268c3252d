import { isRecord } from '@/shared-core/records';

const SHOWN = 2;

/** An answer with the first entries of each list, and of each table of records by name. */
export function excerptOf(value: unknown): unknown {
  if (Array.isArray(value)) return value.slice(0, SHOWN).map(excerptOf);
  if (!isRecord(value)) return value;
  const members = Object.entries(value);
  const shown = members.every(([, member]) => isRecord(member)) ? members.slice(0, SHOWN) : members;
  return Object.fromEntries(shown.map(([name, member]) => [name, excerptOf(member)]));
}
