import { createLogger } from '@/analytics/client-logger';
import { useNavigation, usePathname } from '../../../ground/navigation/navigation';
import { SIGN_IN_PATHS } from '../../../ground/navigation/paths';
import { authActions } from '../../../ground/session/account-session';
import { closeSignedOutDetachedWindow } from '../../../ground/session/detached-window';
import { isLoginTransitionAuthGuardActive } from '../../../ground/session/login-transition-flow';
import { ClientUnauthorizedDialog } from './ClientUnauthorizedDialog';

const logger = createLogger('startup');

const reportIgnored = (path: string) =>
  logger.warn('Unauthorized response ignored during login transition guard', {
    action: 'auth.unauthorized.guard',
    context: { path },
  });

/** The window's answer to refused requests; mounted once, above all routes. */
export function TarvikUnauthorizedDialog() {
  const navigation = useNavigation();
  return (
    <ClientUnauthorizedDialog
      pathname={usePathname()}
      loginPath={SIGN_IN_PATHS.login}
      clearAuthSession={authActions.clearAuthSession}
      isAuthGuardActive={isLoginTransitionAuthGuardActive}
      onGuardIgnored={reportIgnored}
      onRelogin={() => {
        if (!closeSignedOutDetachedWindow()) navigation.replace(SIGN_IN_PATHS.login);
      }}
    />
  );
}
