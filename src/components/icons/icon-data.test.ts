// biome-ignore-start lint/style/noRestrictedImports: this test reads the source itself
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
// biome-ignore-end lint/style/noRestrictedImports: this test reads the source itself
import lucide from '@iconify-json/lucide/icons.json';
import { expect, it } from 'vitest';
import { ICON_COUNTERPARTS } from './icon-names';

const ICON_NAME =
  /['"`]((?:lucide|mingcute|uil|material-symbols|mdi|tabler|ri|carbon|ph|solar):[a-z0-9-]+)['"`]/g;

type Drawing = { body: string };
const drawings: Record<string, Drawing> = lucide.icons;
const aliases: Record<string, { parent: string }> = lucide.aliases;

function namesInSource(): string[] {
  const folder = join(import.meta.dirname, '../..');
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter(
    (file) => /\.tsx?$/.test(file) && !/\.test\.tsx?$/.test(file),
  );
  const names = files.flatMap((file) =>
    [...readFileSync(join(folder, file), 'utf8').matchAll(ICON_NAME)].map((match) => match[1]!),
  );
  return [...new Set(names)].sort();
}

/**
 * icon-data.json holds just the drawings that the source names, so that no window loads the whole set.
 * After naming a new icon: npx vitest run --project unit icon-data -u
 */
it('bundles every icon that the source names', async () => {
  const icons: Record<string, Drawing> = {};
  for (const name of namesInSource()) {
    const [set, icon] = (ICON_COUNTERPARTS[name] ?? name).split(':') as [string, string];
    const drawing = drawings[icon] ?? drawings[aliases[icon]?.parent ?? ''];
    expect(set === 'lucide' && drawing, `${name} needs a counterpart in icon-names.ts`).toBeTruthy();
    icons[icon] = { body: drawing!.body };
  }

  const data = { prefix: 'lucide', width: 24, height: 24, icons };
  await expect(`${JSON.stringify(data, null, 2)}\n`).toMatchFileSnapshot('./icon-data.json');
});
