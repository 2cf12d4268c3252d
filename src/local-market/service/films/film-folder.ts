import { readFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import type { ServedFile } from '../http-server';
import { renderFilm } from './film-page';
import { FILMS } from './films';

/** Every picture that a film shows, by the name under which its page asks for it. */
const pictures = new Map(
  Object.values(FILMS).flatMap(({ scenes }) => scenes.map(([picture]) => [basename(picture), picture])),
);

/** The tutorial films: a page each, with the pictures that it plays through from the app's own folder. */
export async function serveFilm(pictureFolder: string, name: string): Promise<ServedFile> {
  if (Object.hasOwn(FILMS, name)) {
    return { type: 'text/html; charset=utf-8', content: Buffer.from(renderFilm(FILMS[name]!)) };
  }
  const picture = pictures.get(name);
  const content = picture && (await readFile(join(pictureFolder, picture)).catch(() => undefined));
  return content ? { type: `image/${name.split('.').at(-1)}`, content } : undefined;
}
