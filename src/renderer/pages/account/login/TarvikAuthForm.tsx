import { trackSignupCompleted, trackTarvikLoginSucceeded } from '@/analytics/product-events';
import { clientAuthSession } from '../../../ground/session/account-session';
import { type AuthUser, useAuthStore } from '../../../ground/session/auth-store';
import { useEndedSession } from '../../../ground/session/ended-session';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { RegisterForm } from '../registration/RegisterForm';
import { saveCredentials } from './credentials';
import { DesktopLoginForm } from './DesktopLoginForm';
import { EndedSessionNotice } from './EndedSessionNotice';
import { LinkRow, TextLink } from './LinkRow';
import { TARVIK_LOGIN_STORAGE_KEYS } from './login-tip';

interface TarvikAuthFormProps {
  onBusyChange(isBusy: boolean): void;
  onSuccess(): void;
  onForgotPassword(phone: string): void;
  onRegister(): void;
  onBackToLogin(): void;
  showRegister: boolean;
  initialPhone: string;
}

const setUser = (user: AuthUser | null | undefined) => useAuthStore.getState().setUser(user ?? null);

export function TarvikAuthForm({
  onBusyChange,
  onSuccess,
  onForgotPassword,
  onRegister,
  onBackToLogin,
  showRegister,
  initialPhone,
}: TarvikAuthFormProps) {
  const endedSession = useEndedSession(({ reason }) => reason);
  if (showRegister) {
    return (
      <div className="grid gap-2">
        <RegisterForm
          density="compact"
          clientType="tarvik"
          onPersistSession={({ clientToken, user }) => {
            clientAuthSession.persistAuthToken(clientToken, 'persistent');
            setUser(user);
            void saveCredentials(getElectronAPI(), {
              phone: user?.phone ?? '',
              password: '',
              rememberPhone: true,
              rememberPassword: false,
            });
          }}
          onSuccess={({ userId, hasInvitationCode, inviterId }) => {
            if (userId !== undefined) {
              trackSignupCompleted({
                userId: String(userId),
                platform: 'desktop',
                hasInvitationCode,
                inviterId,
              });
            }
            onSuccess();
          }}
        />
        <LinkRow>
          <TextLink onClick={onBackToLogin}>返回登录</TextLink>
        </LinkRow>
      </div>
    );
  }
  return (
    <>
      {endedSession && <EndedSessionNotice {...endedSession} />}
      <DesktopLoginForm
        initialPhone={initialPhone}
        storageKeys={TARVIK_LOGIN_STORAGE_KEYS}
        showPhoneLoginTip={!endedSession}
        apiClientType="tarvik"
        credentialsApi={getElectronAPI()}
        persistAuthToken={clientAuthSession.persistAuthToken}
        onAuthenticated={setUser}
        onLoginSucceeded={trackTarvikLoginSucceeded}
        onBusyChange={onBusyChange}
        onSuccess={onSuccess}
        onForgotPassword={onForgotPassword}
        onRegister={onRegister}
      />
    </>
  );
}
