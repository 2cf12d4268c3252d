import { preloadMarketRoute } from '../../../ground/navigation/load-app-shell';
import { loadLoginTransitionPage } from '../../../ground/navigation/load-login-transition-page';
import {
  LOGIN_TRANSITION_PATH,
  loginTransition,
  withinLimit,
} from '../../../ground/session/login-transition-flow';
import { requireTarvikWindowApi } from '../../../ground/window/window-api';
import { preloadLoginTransitionAudio } from '../login-transition/login-transition-audio';

interface StartOptions {
  replace(path: string): void;
  targetPath: string;
  /** Answers true once the sign-in that started this run no longer holds. */
  isCancelled?(): boolean;
  source?: string;
}

/** Turns the login window into the still invisible application window and hands over to the transition page. */
export async function startLoginSuccessTransition({
  replace,
  targetPath,
  isCancelled = () => false,
  source = 'login',
}: StartOptions): Promise<void> {
  const flow = loginTransition.useLoginTransitionFlow;
  const transition = flow.getState().begin({ source, targetPath });
  const pageLoaded = loadLoginTransitionPage();
  pageLoaded.catch(() => {});
  void preloadLoginTransitionAudio();
  preloadMarketRoute().catch(() => {});

  const windowApi = requireTarvikWindowApi();
  try {
    if (isCancelled()) return await windowApi.enterLoginWindow();
    await withinLimit(windowApi.prepareAppWindow());
    await pageLoaded;
    if (isCancelled()) return await windowApi.enterLoginWindow();
    replace(LOGIN_TRANSITION_PATH);
  } catch (error) {
    // Without this the window would come back at the application's size, with the login form in it.
    if (flow.getState().current?.id === transition.id) flow.getState().fail(error);
    await windowApi.enterLoginWindow();
    throw error;
  }
}
