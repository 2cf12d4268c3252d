const SOURCES: readonly (readonly [source: string, parts: readonly string[]])[] = [
  ['strategy', ['strategy']],
  ['chart', ['chart', 'light']],
  ['overlay', ['overlay', 'fresh']],
  ['strip', ['strip']],
  ['gate', ['gate']],
];

/** From which kind of place the login was asked for, as the usage figures name it. */
export function resolveCtpLoginSource(intentId?: string): string {
  if (!intentId) return 'default';
  const known = SOURCES.find(([, parts]) => parts.some((part) => intentId.includes(part)));
  return known?.[0] ?? intentId;
}
