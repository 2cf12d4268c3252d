import type { Figure } from './measure';

type Bench = () => Figure | Figure[] | Promise<Figure | Figure[]>;

/** One folder each, loaded when its turn comes, so that it starts in a quiet process. */
const GROUPS = Object.fromEntries(
  Object.entries(import.meta.glob<Record<string, unknown>>('./*/index.ts')).map(([file, load]) => [
    file.split('/')[1]!,
    load,
  ]),
);

const format = new Intl.NumberFormat('en', { maximumSignificantDigits: 4 });

const wanted = process.argv.slice(2);
const unknown = wanted.filter((name) => !(name in GROUPS));
if (unknown.length > 0) {
  console.error(`No such group: ${unknown.join(', ')}. There are ${Object.keys(GROUPS).join(', ')}.`);
  process.exit(2);
}

for (const [name, load] of Object.entries(GROUPS)) {
  if (wanted.length > 0 && !wanted.includes(name)) continue;
  console.log(`\n${name}`);
  for (const bench of Object.values(await load())) {
    for (const figure of [await (bench as Bench)()].flat()) {
      console.log(`  ${figure.name.padEnd(64)} ${format.format(figure.value).padStart(12)} ${figure.unit}`);
    }
  }
}
process.exit(0);
