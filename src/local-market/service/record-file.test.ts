/*
 * Pins down how the record file behaves while its temporary file cannot be opened: memory keeps
 * the changes, flushes still resolve, and a later flush stores them all.
 */
import { mkdirSync, mkdtempSync, rmdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, it, vi } from 'vitest';
import { RecordFile } from './record-file';

const folder = mkdtempSync(join(tmpdir(), 'tarvik-records-'));
afterEach(() => rmSync(folder, { recursive: true }));

it('goes on while the disk takes nothing, and writes everything once it does', async () => {
  const path = join(folder, 'records.json');
  const complaint = vi.spyOn(console, 'error').mockReturnValue();
  const file = new RecordFile(path);
  // A directory under the temporary name makes opening it for writing fail; the second failure in
  // a row stays silent, hence one complaint.
  mkdirSync(`${path}.new`);
  for (const id of ['a', 'b']) {
    file.table('orders').set(id, id);
    await file.flush();
  }
  expect(complaint).toHaveBeenCalledTimes(1);
  rmdirSync(`${path}.new`);
  await file.flush();
  expect(new RecordFile(path).table('orders').values()).toEqual(['a', 'b']);
});
