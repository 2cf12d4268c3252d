import type { DesktopShell } from '@/desktop-shell';
import { writeMainLog } from '../log/main-log';

function isAllowedExternalUrl(address: string): boolean {
  try {
    const { protocol, search } = new URL(address);
    // What follows a mail address could put one of the user's files into the mail.
    return ['https:', 'http:'].includes(protocol) || (protocol === 'mailto:' && search === '');
  } catch {
    return false;
  }
}

/** Answers whether the address went to the system's browser or mail program. */
export async function openExternalUrl(
  shell: Pick<DesktopShell, 'openExternal'>,
  address: unknown,
): Promise<boolean> {
  if (typeof address !== 'string' || !isAllowedExternalUrl(address)) return false;
  try {
    await shell.openExternal(address);
    return true;
  } catch (error) {
    writeMainLog('error', '无法打开外部链接', error);
    return false;
  }
}
