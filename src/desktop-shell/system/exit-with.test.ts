import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { transformWithOxc } from 'vite';
import { expect, it, vi } from 'vitest';

/** Outlives the terminal, and notes how its child has ended. */
const LAUNCHER = `
import { spawn } from 'node:child_process';
import { writeFileSync } from 'node:fs';
const child = spawn(process.execPath, ['program.mjs'], { stdio: 'inherit' });
process.on('SIGHUP', () => child.kill());
child.once('exit', (...end) => writeFileSync('end.json', JSON.stringify(end)));
`;
const PROGRAM = `
import { exitWith } from './exit-with.mjs';
process.on('SIGTERM', () => exitWith(75));
setTimeout(() => {}, 10_000);
console.log('ready');
`;

// Elsewhere the command that opens a terminal has other options, or is missing.
const hasTerminals = process.platform === 'linux' && existsSync('/usr/bin/script');

it.runIf(hasTerminals)('keeps its status when the terminal has gone', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'exit-'));
  const write = (name: string, text: string) => writeFileSync(join(folder, name), text);
  const source = fileURLToPath(new URL('exit-with.ts', import.meta.url));
  write('exit-with.mjs', (await transformWithOxc(readFileSync(source, 'utf8'), source)).code);
  write('program.mjs', PROGRAM);
  write('launcher.mjs', LAUNCHER);
  const terminal = spawn('script', ['-qc', `exec '${process.execPath}' launcher.mjs`, '/dev/null'], {
    cwd: folder,
  });
  await once(terminal.stdout, 'data');
  terminal.kill('SIGKILL');
  const end = await vi.waitFor(() => JSON.parse(readFileSync(join(folder, 'end.json'), 'utf8')), 10_000);
  rmSync(folder, { recursive: true });
  expect(end).toEqual([75, null]);
});
