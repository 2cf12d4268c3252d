import lucide from '@iconify-json/lucide/icons.json';
import { expect, it } from 'vitest';
import { ICON_COUNTERPARTS, ICON_NAME } from './icon-names';

type Drawing = { body: string };
const drawings: Record<string, Drawing> = lucide.icons;
const aliases: Record<string, { parent: string }> = lucide.aliases;

/**
 * icon-data.json holds just the drawings that the source names, so that no window loads the whole set.
 * After naming a new icon: npx vitest run --project unit icon-data -u
 */
it('bundles every icon that the source names', async () => {
  const sources: Record<string, string> = import.meta.glob(
    ['/src/**/*.{ts,tsx}', '!/src/**/*.test.{ts,tsx}', '!/src/{main,local-market,desktop-shell}/**'],
    { query: '?raw', import: 'default', eager: true },
  );
  const named = Object.values(sources).flatMap((text) =>
    [...text.matchAll(ICON_NAME)].map((match) => match[1]!),
  );

  const icons: Record<string, Drawing> = {};
  for (const name of [...new Set(named)].sort()) {
    const [set, icon] = (ICON_COUNTERPARTS[name] ?? name).split(':') as [string, string];
    const drawing = drawings[icon] ?? drawings[aliases[icon]?.parent ?? ''];
    expect(set === 'lucide' && drawing, `${name} needs a counterpart in icon-names.ts`).toBeTruthy();
    icons[icon] = { body: drawing!.body };
  }

  const data = { prefix: 'lucide', width: 24, height: 24, icons };
  await expect(`${JSON.stringify(data, null, 2)}\n`).toMatchFileSnapshot('./icon-data.json');
});
