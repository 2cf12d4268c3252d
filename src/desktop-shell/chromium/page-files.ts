import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';

/**
 * The files of the app's pages. Pages load most of their code when it is first used: a build that has replaced it on
 * the disk by then must not take it from a running app.
 */
export function createPageFiles(folder: string) {
  const kept = new Map<string, Buffer>();
  let keeping: Promise<void> | undefined;

  async function readAll(): Promise<void> {
    for (const entry of await readdir(folder, { recursive: true, withFileTypes: true })) {
      if (!entry.isFile()) continue;
      const path = join(entry.parentPath, entry.name);
      kept.set(path, await readFile(path));
    }
  }

  return {
    read: async (path: string): Promise<Buffer> => kept.get(path) ?? readFile(path),
    /** From then on the files are in memory; fails when a build is replacing them already. */
    keep(): Promise<void> {
      keeping ??= readAll();
      return keeping;
    },
  };
}
