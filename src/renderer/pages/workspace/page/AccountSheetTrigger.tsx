/*
 * Puts a button with the account's name in the strip and opens a sheet with the account's details
 * from it. The session's phase decides whether the button appears, and the sheet's own open state
 * keeps both there if the phase changes meanwhile. Inside the sheet the session gate wraps the
 * content, which is loaded on demand with a loading sign in its place.
 */
import { UserRound } from 'lucide-react';
import { lazy, Suspense, useState } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { Sheet, SheetContent, SheetHeader, SheetTitle, SheetTrigger } from '@/ui/Sheet';
import { useAccountMetrics } from '../../../shared/trading/account/use-account-metrics';
import { useCtpTradingSessionView } from '../../../shared/trading/provider/hooks';
import { TradingSessionGate } from '../frame/TradingSessionGate';

/**
 * lazy expects a module with a default export, so the named component is handed over as one. The
 * import starts when the content is first rendered, not when this module loads.
 */
const AccountSheetContent = lazy(async () => {
  const { AccountSheetContent: Content } = await import('../../trading-tables/account/AccountSheetContent');
  return { default: Content };
});

/** Who trades in this window, and his account; until somebody does, the strip offers the login. */
export function AccountSheetTrigger() {
  const { phase } = useCtpTradingSessionView();
  const { name } = useAccountMetrics();
  const [isOpen, setOpen] = useState(false);
  // An open sheet says itself what has become of the session.
  if (phase !== 'ready' && !isOpen) return null;
  // Reached when the session is ready, or in any phase while the sheet is open. Closing the sheet
  // in another phase therefore takes the button away too.
  return (
    <Sheet open={isOpen} onOpenChange={setOpen}>
      <SheetTrigger
        aria-label="账户摘要"
        title={name}
        className="flex h-7 max-w-56 items-center gap-1.5 rounded-full border border-input px-2.5 text-xs transition-colors hover:bg-accent"
      >
        <UserRound aria-hidden="true" className="size-3.5 shrink-0 text-muted-foreground" />
        <span className="truncate">{name}</span>
      </SheetTrigger>
      <SheetContent className="w-80" aria-describedby={undefined}>
        <SheetHeader>
          <SheetTitle>账户摘要</SheetTitle>
        </SheetHeader>
        <TradingSessionGate>
          <Suspense fallback={<Loading />}>
            <AccountSheetContent showRuntimeLogs />
          </Suspense>
        </TradingSessionGate>
      </SheetContent>
    </Sheet>
  );
}
