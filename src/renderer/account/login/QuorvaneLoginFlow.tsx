import { LoginBrandHeader } from './LoginBrandHeader';
import { TarvikAuthForm } from './TarvikAuthForm';
import { useLoginTransitionStart } from './use-login-transition-start';

/** The login window's right-hand column. */
export function QuorvaneLoginFlow({ appVersion }: { appVersion: string }) {
  const onSignedIn = useLoginTransitionStart();
  return (
    <section aria-label="Quorvane 登录" className="relative flex flex-col bg-card px-12 pt-9 pb-4">
      <LoginBrandHeader />
      <div className="[app-region:no-drag] flex flex-1 flex-col justify-center">
        <TarvikAuthForm onSuccess={onSignedIn} />
      </div>
      {appVersion && (
        <span
          role="note"
          aria-label={`当前版本 ${appVersion}`}
          className="[app-region:no-drag] absolute right-3 bottom-2 text-2xs text-disabled"
        >
          v{appVersion}
        </span>
      )}
    </section>
  );
}
