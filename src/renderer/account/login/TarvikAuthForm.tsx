import { trackTarvikLoginSucceeded } from '@/analytics';
import { getElectronAPI } from '../../desktop-bridge';
import { clientAuthSession, useAuthStore } from '../session';
import { DesktopLoginForm } from './DesktopLoginForm';
import { TARVIK_LOGIN_STORAGE_KEYS } from './login-tip';

interface TarvikAuthFormProps {
  onSuccess(): void;
}

export function TarvikAuthForm({ onSuccess }: TarvikAuthFormProps) {
  return (
    <DesktopLoginForm
      storageKeys={TARVIK_LOGIN_STORAGE_KEYS}
      apiClientType="tarvik"
      credentialsApi={getElectronAPI()}
      persistAuthToken={clientAuthSession.persistAuthToken}
      onAuthenticated={(user) => useAuthStore.getState().setUser(user)}
      onLoginSucceeded={trackTarvikLoginSucceeded}
      onSuccess={onSuccess}
    />
  );
}
