import { TriangleAlert } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import type { ConnectionOverlay as OverlayKind } from '@/ctp-trading/records/session';
import type { TradingState } from '@/ctp-trading/state/trading-state';
import { bootstrapStepLabel } from '@/ctp-trading/vocabulary/bootstrap-steps';
import { Button } from '@/ui/Button';
import { Spinner } from '@/ui/Spinner';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import { useCtpFlowState } from '../../../shared/trading/flow/ctp-flow-coordinator';
import { useCtpTradingActions, useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { CONNECTION_OVERLAY_COPY, CTP_RECONNECTING_COPY, frontStatusLines } from './connection-copy';

const selectOverlay = ({ connectionOverlay }: TradingState) => connectionOverlay;

interface Props {
  /** What else ends with the session: both ways out of it stand below. */
  children?: ReactNode;
}

/** Covers the page while the trading connection is broken or comes back. */
export function ConnectionOverlay({ children }: Props) {
  const overlay = useCtpTradingState(selectOverlay);
  const { loginDialogOpen, authenticatedRevision } = useCtpFlowState();
  /** After a login the state of before may be reported for a moment longer. */
  const [shownFor, setShownFor] = useState({ overlay, authenticatedRevision });
  if (shownFor.overlay !== overlay) setShownFor({ overlay, authenticatedRevision });
  const isDismissed = shownFor.authenticatedRevision !== authenticatedRevision;

  if (!overlay || isDismissed || loginDialogOpen) return null;
  return (
    <ConnectionCard key={overlay} overlay={overlay}>
      {children}
    </ConnectionCard>
  );
}

const selectStatusMessage = ({ statusMessage }: TradingState) => statusMessage;
const selectIsLoggingIn = ({ statusCode }: TradingState) => statusCode === 'logging-in';
const selectIsRefused = ({ statusCode }: TradingState) => statusCode === 'login-refused';
const selectStep = ({ initializationQuery }: TradingState) => bootstrapStepLabel(initializationQuery);
const selectTrader = ({ traderFrontConnected }: TradingState) => traderFrontConnected;
const selectMarket = ({ mdFrontConnected }: TradingState) => mdFrontConnected;

/** Comes anew with every kind of break, and so with fronts that have not been seen down yet. */
function ConnectionCard({ overlay, children }: Props & { overlay: OverlayKind }) {
  const statusMessage = useCtpTradingState(selectStatusMessage);
  const isLoggingIn = useCtpTradingState(selectIsLoggingIn);
  const isRefused = useCtpTradingState(selectIsRefused);
  const step = useCtpTradingState(selectStep);
  const trader = useCtpTradingState(selectTrader);
  const market = useCtpTradingState(selectMarket);
  const [wasDown, setWasDown] = useState({ trader: false, market: false });
  const isCtp = overlay === 'ctp';
  const seen = {
    trader: wasDown.trader || (isCtp && trader === false),
    market: wasDown.market || (isCtp && market === false),
  };
  if (seen.trader !== wasDown.trader || seen.market !== wasDown.market) setWasDown(seen);

  const isReconnecting = (seen.trader && trader === true) || (seen.market && market === true);
  const copy = isReconnecting ? CTP_RECONNECTING_COPY : CONNECTION_OVERLAY_COPY[overlay];
  const lines = frontStatusLines(overlay, { trader, market }, seen, isReconnecting);
  const hasStatusText = isRefused || (!isCtp && lines.length === 0 && !isLoggingIn);

  return (
    <div className="absolute inset-0 z-40 flex animate-fade-in items-center justify-center bg-overlay p-6">
      <section
        role="alertdialog"
        aria-label={copy.title}
        aria-live="polite"
        className="grid w-full max-w-md gap-4 rounded-lg border border-input bg-popover p-5 text-popover-foreground shadow-float"
      >
        <header className="flex items-start gap-3">
          <span className="flex size-9 shrink-0 items-center justify-center rounded-full bg-secondary text-warning">
            {copy.tone === 'progress' ? <Spinner size="sm" /> : <TriangleAlert className="size-4.5" />}
          </span>
          <div className="grid gap-1">
            <h2 className="text-base font-semibold">{copy.title}</h2>
            <p className="text-xs text-muted-foreground">{copy.message}</p>
            {isReconnecting && step && <p className="text-xs text-primary-ink">{step}</p>}
          </div>
        </header>
        <div className="grid gap-2 text-xs empty:hidden">
          {lines.length > 0 && (
            <ul className="grid gap-1 rounded-md bg-background px-3 py-2">
              {lines.map((line) => (
                <li key={line}>{line}</li>
              ))}
            </ul>
          )}
          {hasStatusText && statusMessage && (
            <p className="rounded-md bg-background px-3 py-2 wrap-anywhere">{statusMessage}</p>
          )}
          {copy.hint && <p className="text-muted-foreground">{copy.hint}</p>}
          {!isRefused && children}
        </div>
        <ConnectionButtons />
      </section>
    </div>
  );
}

function ConnectionButtons() {
  const { logout } = useCtpTradingActions();
  const [isLoggingOut, setIsLoggingOut] = useState(false);
  const leave = async () => {
    setIsLoggingOut(true);
    // The main process ends the session in any case.
    await logout().catch(() => {});
    setIsLoggingOut(false);
  };
  return (
    <footer className="flex justify-end gap-2">
      <Button variant="destructive" size="sm" disabled={isLoggingOut} onClick={leave}>
        {isLoggingOut && <Spinner size="sm" className="size-3.5 border-current border-t-transparent" />}
        {isLoggingOut ? '正在退出' : '退出CTP登录'}
      </Button>
      <Button size="sm" onClick={() => void getElectronAPI()?.confirmQuit()}>
        关闭程序
      </Button>
    </footer>
  );
}
