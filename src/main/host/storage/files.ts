import { randomUUID } from 'node:crypto';
import {
  closeSync,
  cpSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { dirname, join } from 'node:path';
import { isHeldForNow } from '@/desktop-shell';
import { isRecord } from '@/shared-core/records';

/** Readable by its owner alone. */
const OWNER_ONLY = 0o600;

const PAUSE_MS = 20;
const MOST_PAUSES = 10;

function renameOver(source: string, target: string): void {
  for (let pauses = 0; ; pauses += 1) {
    try {
      renameSync(source, target);
      return;
    } catch (error) {
      if (!isHeldForNow(error) || pauses === MOST_PAUSES) throw error;
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, PAUSE_MS);
    }
  }
}

/** Replaces a file whole: after a crash at any moment it holds either the old content or the new one. */
export function replaceFile(path: string, content: string): void {
  mkdirSync(dirname(path), { recursive: true });
  const temporary = `${path}.${process.pid}.${randomUUID()}.tmp`;
  try {
    const file = openSync(temporary, 'wx', OWNER_ONLY);
    try {
      writeFileSync(file, content);
      fsyncSync(file);
    } finally {
      closeSync(file);
    }
    renameOver(temporary, path);
  } catch (error) {
    rmSync(temporary, { force: true });
    throw error;
  }
}

const LEFTOVER = /\.\d+\.[0-9a-f-]{36}\.tmp$/;

/** Removes what an interrupted `replaceFile` of an earlier run left behind. */
export function removeLeftoverFiles(folder: string): string[] {
  const leftovers = readdirSync(folder).filter((name) => LEFTOVER.test(name));
  for (const name of leftovers) rmSync(join(folder, name), { force: true });
  return leftovers;
}

/** The file's JSON value; undefined when the file is missing, unreadable or damaged. */
export function readJsonFile(path: string): unknown {
  try {
    return JSON.parse(readFileSync(path, 'utf8'));
  } catch {
    return undefined;
  }
}

/**
 * Puts a file or folder that cannot be used out of the way, for it may still be needed to find out what was lost.
 * Yields where it is now: where nothing can be renamed or copied to, nothing can be overwritten either.
 */
export function keepDamagedFile(path: string): string {
  let kept = `${path}.damaged`;
  for (let number = 2; existsSync(kept); number += 1) kept = `${path}.damaged-${number}`;
  try {
    renameSync(path, kept);
    return kept;
  } catch {
    // Another program may hold it.
  }
  try {
    cpSync(path, kept, { recursive: true });
    return kept;
  } catch {
    return path;
  }
}

/** A file with the name of a folder gives it up. */
export function makeWayForFolder(path: string): void {
  if (existsSync(path) && !statSync(path).isDirectory()) keepDamagedFile(path);
}

export function isText(value: unknown): value is string {
  return typeof value === 'string' && value !== '';
}

export function isMissingFile(error: unknown): boolean {
  return isRecord(error) && error.code === 'ENOENT';
}
