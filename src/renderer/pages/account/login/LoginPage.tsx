import { useEffect, useState } from 'react';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { dismissApplicationWindow } from '../../../ground/window/window-api';
import { hasOwnCloseButton } from './has-own-close-button';
import { LoginCloseButton } from './LoginCloseButton';
import { LoginVisualPanel } from './LoginVisualPanel';
import { QuorvaneLoginFlow } from './QuorvaneLoginFlow';

async function readAppVersion(): Promise<string> {
  try {
    return (await getElectronAPI()?.getSystemInfo())?.appVersion ?? '';
  } catch {
    return '';
  }
}

/** The only screen of the login window. */
export function LoginPage() {
  const [appVersion, setAppVersion] = useState('');
  useEffect(() => {
    void readAppVersion().then(setAppVersion);
  }, []);

  return (
    <main className="[app-region:drag] relative grid h-full grid-cols-2 overflow-hidden">
      <LoginVisualPanel />
      <QuorvaneLoginFlow appVersion={appVersion} />
      <LoginCloseButton hidden={!hasOwnCloseButton()} onClose={dismissApplicationWindow} />
    </main>
  );
}
