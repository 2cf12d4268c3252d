/**
 * The same text for the same content: the order of the keys doesn't count, which a service may change, and a
 * missing key equals an undefined one.
 */
export const canonicalText = (value: unknown): string | undefined =>
  JSON.stringify(value, (_key, part: unknown) =>
    typeof part === 'object' && part !== null && !Array.isArray(part)
      ? Object.fromEntries(Object.entries(part).sort(([one], [other]) => (one < other ? -1 : 1)))
      : part,
  );

export const hasSameContent = (one: unknown, other: unknown): boolean =>
  one === other || canonicalText(one) === canonicalText(other);
