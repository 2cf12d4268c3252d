import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';

/** Where the system keeps an application's data for this user. */
export function userDataFolder(appId: string): string {
  const home = homedir();
  if (process.platform === 'darwin') return join(home, 'Library', 'Application Support', appId);
  if (process.platform === 'win32')
    return join(process.env.APPDATA ?? join(home, 'AppData', 'Roaming'), appId);
  return join(process.env.XDG_CONFIG_HOME || join(home, '.config'), appId);
}

/** Null when the user has none. */
export function downloadsFolder(): string | null {
  const usual = join(homedir(), 'Downloads');
  const folder = process.platform === 'linux' ? (xdgFolder('DOWNLOAD') ?? usual) : usual;
  return existsSync(folder) ? folder : null;
}

function xdgFolder(name: string): string | null {
  try {
    const stdio: ['ignore', 'pipe', 'ignore'] = ['ignore', 'pipe', 'ignore'];
    return execFileSync('xdg-user-dir', [name], { encoding: 'utf8', stdio }).trim() || null;
  } catch {
    return null;
  }
}
