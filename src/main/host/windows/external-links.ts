import type { DesktopShell } from '@/desktop-shell';
import { writeMainLog } from '../log/main-log';

function isAllowedExternalUrl(address: string): boolean {
  try {
    return ['https:', 'http:'].includes(new URL(address).protocol);
  } catch {
    return false;
  }
}

/** Answers whether the address went to the system's browser. */
export async function openExternalUrl(shell: DesktopShell, address: unknown): Promise<boolean> {
  if (typeof address !== 'string' || !isAllowedExternalUrl(address)) return false;
  try {
    await shell.openExternal(address);
    return true;
  } catch (error) {
    writeMainLog('error', '无法打开外部链接', error);
    return false;
  }
}
