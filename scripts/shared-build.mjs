// Builds for programs that run side by side while the sources change: a build is never touched again, the next
// one gets a folder of its own.
import { mkdirSync, readdirSync, rmSync, statSync, utimesSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { build, builtAt, hasChangedSince, isBuilt } from './build.mjs';
import { root } from './setup.mjs';
import { takeTurn } from './turn.mjs';

const folder = join(root, 'dist', 'builds');
/** Whoever has taken a build is done with it by then. */
const KEPT_MS = 15 * 60_000;
/** Whoever is in the middle of an edit gets this long to finish it. */
const PATIENCE_MS = 40_000;

/** Yields the place of a build that has every change made before now. */
export async function sharedBuild() {
  const end = Date.now() + PATIENCE_MS;
  for (;;) {
    const tried = Date.now();
    try {
      return await findOrMakeBuild();
    } catch (error) {
      if (tried > end) throw error;
      console.error(`${error.message}\nTrying again when the sources change.`);
      while (!hasChangedSince(tried) && Date.now() < end) await delay(500);
    }
  }
}

async function findOrMakeBuild() {
  const asked = Date.now();
  mkdirSync(folder, { recursive: true });
  // One builds, the others wait for it.
  const release = takeTurn(join(folder, 'lock'));
  try {
    const places = readdirSync(folder, { withFileTypes: true })
      .filter((entry) => entry.isDirectory())
      .map(({ name }) => join(folder, name));
    const latest = places.sort((a, b) => builtAt(a) - builtAt(b)).at(-1);
    // Somebody else may have built while this one waited, and sources rarely rest.
    const isCurrent = latest && (builtAt(latest) >= asked || isBuilt(latest));
    const place = isCurrent ? latest : join(folder, String(Date.now()));
    if (!isCurrent) await build({ place });
    const now = new Date();
    utimesSync(place, now, now);
    for (const old of places) {
      if (statSync(old).mtimeMs < now - KEPT_MS) rmSync(old, { recursive: true, force: true });
    }
    return place;
  } finally {
    release();
  }
}
