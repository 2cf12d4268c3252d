import { loadAppShell } from '../routes/load-app-shell';
import { loadLoginPage } from '../routes/load-login-page';
import { preloadPage } from '../routes/page-views';
import { currentPathname, isLoginRoute } from '../routes/paths';

/**
 * The code of the page that the window opens with. It comes while everything else is still starting, and the
 * interface appears with it: an interface without its page would hold the page back for a good while.
 */
export const firstPage: Promise<unknown> = isLoginRoute()
  ? loadLoginPage()
  : Promise.all([loadAppShell(), preloadPage(currentPathname())]);
