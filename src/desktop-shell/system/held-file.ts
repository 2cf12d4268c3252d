/**
 * Windows neither replaces nor moves what a virus scanner or a backup is reading. They let go of it soon: it is worth
 * another try.
 */
export const isHeldForNow = (error: unknown): boolean =>
  process.platform === 'win32' &&
  ['EPERM', 'EACCES', 'EBUSY'].includes((error as NodeJS.ErrnoException).code ?? '');
