import { randomBytes } from 'node:crypto';
import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

const NAME = /^[0-9a-z]+-[0-9a-f]{32}\.zip$/;
const MOST_ARCHIVES = 20;

/** Logs that users sent in, under names that only they are told. */
export class LogFolder {
  readonly #folder: string;

  constructor(folder: string) {
    this.#folder = folder;
  }

  /** The name under which the archive can be read. */
  async save(archive: Blob): Promise<string> {
    const name = `${Date.now().toString(36)}-${randomBytes(16).toString('hex')}.zip`;
    await mkdir(this.#folder, { recursive: true, mode: 0o700 });
    await writeFile(join(this.#folder, name), new Uint8Array(await archive.arrayBuffer()), { mode: 0o600 });
    const names = (await readdir(this.#folder)).filter((other) => NAME.test(other)).sort();
    await Promise.all(names.slice(0, -MOST_ARCHIVES).map((old) => rm(join(this.#folder, old))));
    return name;
  }

  async read(name: string): Promise<{ type: string; content: Buffer } | undefined> {
    if (!NAME.test(name)) return undefined;
    const content = await readFile(join(this.#folder, name)).catch(() => undefined);
    return content && { type: 'application/zip', content };
  }
}
