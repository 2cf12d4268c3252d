import { loadAppShell } from '../../ground/navigation/load-app-shell';
import { loadLoginPage } from '../../ground/navigation/load-login-page';
import { preloadPage } from '../../ground/navigation/page-views';
import { currentPathname, isLoginRoute } from '../../ground/navigation/paths';

/**
 * The code of the page that the window opens with. It comes while everything else is still starting, and the
 * interface appears with it: an interface without its page would hold the page back for a good while.
 */
export const firstPage: Promise<unknown> = isLoginRoute()
  ? loadLoginPage()
  : Promise.all([loadAppShell(), preloadPage(currentPathname())]);
