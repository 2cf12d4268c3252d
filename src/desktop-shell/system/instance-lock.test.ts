import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { lockInstance } from './instance-lock';

it.skipIf(process.platform === 'win32')('one of many starts gets what a killed run has left', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'lock-'));
  for (let round = 0; round < 20; round += 1) {
    writeFileSync(join(folder, 'app.lock'), '');
    let heard = 0;
    const start = () => lockInstance(folder, () => (heard += 1));
    const locks = await Promise.all(Array.from({ length: 5 }, start));
    const held = locks.filter((lock) => lock !== null);
    expect([held.length, heard > 0]).toEqual([1, true]);
    await held[0]!.release();
  }
  rmSync(folder, { recursive: true });
});
