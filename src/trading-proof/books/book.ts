/** What an account comes to, one line for each record, in words that both sides can say it in. */
export type Book = Readonly<Record<string, readonly string[]>>;

/** Finer than any price step, coarser than the dust of arithmetic. */
const round = (value: number) => Math.round(value * 10_000) / 10_000;

export const line = (...facts: readonly unknown[]) =>
  facts.map((fact) => (typeof fact === 'number' ? round(fact) : (fact ?? '-'))).join(' ');

export function writeBook<Section extends string>(sections: Record<Section, readonly string[]>): Book {
  return Object.fromEntries(
    Object.entries<readonly string[]>(sections).map(([name, lines]) => [name, lines.toSorted()]),
  );
}

/** Every line that only one side has. */
export function findDifferences(ours: Book, theirs: Book, [we, they] = ['terminal', 'broker']): string[] {
  return Object.keys(theirs).flatMap((name) => {
    const [left, right] = [ours[name] ?? [], theirs[name] ?? []];
    return [
      ...left
        .filter((text, index) => !right.includes(text) || left.indexOf(text) !== index)
        .map((text) => `only the ${we} has in ${name}: ${text}`),
      ...right
        .filter((text) => !left.includes(text))
        .map((text) => `only the ${they} has in ${name}: ${text}`),
    ];
  });
}
