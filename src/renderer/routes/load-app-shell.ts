import { createCodeLoader } from './code-loader';

export const loadAppShell = createCodeLoader(() => import('../shell/AppShell'));

/** Has what the first page after a sign-in needs at hand before its route is opened. */
export const preloadMarketRoute = (): Promise<unknown> => loadAppShell();
