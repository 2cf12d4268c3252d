import type { DesktopShell, DesktopShellOptions } from './types';

export type * from './types';

/** Answers at once; windows can be created when `app.whenReady()` has completed. */
export function createDesktopShell(_options: DesktopShellOptions): DesktopShell {
  throw new Error('The desktop shell is not built yet.');
}
