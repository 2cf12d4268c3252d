import { useState } from 'react';
import { countWatchedStops } from '@/ctp-trading/orders/count-watched-stops';
import { cn } from '@/ui/cn';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { ResetPasswordModal } from '../password-reset/ResetPasswordModal';
import { LoginBrandHeader } from './LoginBrandHeader';
import { LoginDiagnostics } from './LoginDiagnostics';
import { TarvikAuthForm } from './TarvikAuthForm';
import { useLoginTransitionStart } from './use-login-transition-start';
import { WatchedStopsNotice } from './WatchedStopsNotice';

/** The login window's right-hand column. */
export function QuorvaneLoginFlow({ appVersion }: { appVersion: string }) {
  const [isSigningIn, setSigningIn] = useState(false);
  const onSignedIn = useLoginTransitionStart(isSigningIn);
  const [showRegister, setShowRegister] = useState(false);
  const watchedStops = useCtpTradingState(countWatchedStops);
  const isCrowded = showRegister || watchedStops > 0;
  /** The phone that the reset dialog starts with; null while it is closed. */
  const [resetPhone, setResetPhone] = useState<string | null>(null);

  /** After a reset the form begins anew: it has filled in the password that holds no more. */
  const [resets, setResets] = useState({ count: 0, phone: '' });

  return (
    <section
      aria-label="Quorvane 登录"
      className={cn('relative flex flex-col bg-card px-12 pb-4', isCrowded ? 'pt-6' : 'pt-9')}
    >
      <LoginDiagnostics account="" />
      <LoginBrandHeader compact={isCrowded} />
      <div className="flex flex-1 flex-col justify-center [app-region:no-drag]">
        {watchedStops > 0 && <WatchedStopsNotice count={watchedStops} />}
        <TarvikAuthForm
          key={resets.count}
          initialPhone={resets.phone}
          onBusyChange={setSigningIn}
          onSuccess={onSignedIn}
          onForgotPassword={setResetPhone}
          onRegister={() => setShowRegister(true)}
          onBackToLogin={() => setShowRegister(false)}
          showRegister={showRegister}
        />
      </div>
      {appVersion && (
        <span
          role="note"
          aria-label={`当前版本 ${appVersion}`}
          className="absolute right-3 bottom-2 text-2xs text-muted-foreground [app-region:no-drag]"
        >
          v{appVersion}
        </span>
      )}
      <ResetPasswordModal
        isOpen={resetPhone !== null}
        onClose={() => setResetPhone(null)}
        onSuccess={() => setResets({ count: resets.count + 1, phone: resetPhone ?? '' })}
        initialPhone={resetPhone ?? ''}
      />
    </section>
  );
}
