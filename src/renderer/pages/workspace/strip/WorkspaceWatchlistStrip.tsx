/*
 * Fills the bar above the desk and leads several ways of choosing a watchlist row into one
 * callback. A card, a step with the keys and a choice made elsewhere through the page select all
 * end in `select`, which hands the row and the product profiles to selectWatchlistStripRow. The
 * phase of the trading session decides what the bar holds: cards and key handling are mounted
 * while it is 'ready', and in other phases the gate title stands there instead. The page select is
 * registered whatever the phase is.
 */
import { LogInIcon, PlusIcon, UserRoundIcon } from 'lucide-react';
import { type ReactNode, useCallback, useEffect, useRef } from 'react';
import { RetryNotice } from '@/components/query-state/RetryNotice';
import { Button } from '@/ui/Button';
import { useWorkspaceWatchlistProductLink } from '../../../shared/products/link/use-workspace-watchlist-product-link';
import { ctpFlowCoordinator } from '../../../shared/trading/flow/ctp-flow-coordinator';
import { HealthNotice } from '../../../shared/trading/health/HealthNotice';
import { useCtpTradingSessionView } from '../../../shared/trading/provider/hooks';
import { useWatchlistMarketRows } from '../../../shared/watchlist/data/use-watchlist-market-rows';
import {
  pickAdjacentWatchlistRow,
  resolveActiveWatchlistSymbol,
} from '../../../shared/watchlist/model/choose-row';
import type { WatchlistRow } from '../../../shared/watchlist/model/watchlist-row';
import { setWatchlistPageSelect } from '../../../shared/watchlist/page-select';
import { WatchlistProductSelector } from '../../../shared/watchlist/WatchlistProductSelector';
import { findWatchlistRowByResolvedSymbol, selectWatchlistStripRow } from './choose-strip-row';
import { StripCards } from './StripCards';
import { useStripKeys } from './use-strip-keys';

/** Above the desk: what the user follows, each card a switch for the widgets of the tab, and the desk's own actions. */
export function WorkspaceWatchlistStrip({ actions }: { actions: ReactNode }) {
  const { phase } = useCtpTradingSessionView();
  const list = useWatchlistMarketRows('workspace-strip');
  const { profiles, rows } = list;
  const { activeLink, selectWatchlistProduct } = useWorkspaceWatchlistProductLink();
  // Keeps its identity until the profiles or the link's setter change. That matters below, because
  // a new function makes usePageSelect register its handler again.
  const select = useCallback(
    (row: WatchlistRow) => selectWatchlistStripRow(row, profiles, selectWatchlistProduct),
    [profiles, selectWatchlistProduct],
  );
  usePageSelect(rows, select);

  return (
    <div className="shrink-0 border-b bg-card select-none">
      <div className="flex h-11 items-stretch">
        {phase === 'ready' ? (
          <StripContent list={list} activeLink={activeLink} onSelect={select} />
        ) : (
          <NotReady />
        )}
        <div className="ml-auto flex shrink-0 items-center gap-2 px-2">{actions}</div>
      </div>
      {phase === 'ready' && (
        <div className="flex flex-wrap gap-x-4 border-t px-2 py-1 empty:hidden">
          <HealthNotice />
        </div>
      )}
    </div>
  );
}

/** On this page the watchlist in the sidebar turns the tab, too. */
function usePageSelect(rows: readonly WatchlistRow[], select: (row: WatchlistRow) => void): void {
  // The registered handler reads the rows through this ref, so new rows don't force it to be taken
  // down and registered again.
  const current = useRef(rows);
  useEffect(() => {
    current.current = rows;
  }, [rows]);
  // Runs after the effect above, so when rows and `select` change together the ref is already up
  // to date. On a new `select` the cleanup first sets null, then the new handler goes in; on
  // unmount null stays, and this page no longer answers.
  useEffect(() => {
    setWatchlistPageSelect((resolvedSymbol) => {
      const row = findWatchlistRowByResolvedSymbol(current.current, resolvedSymbol);
      // A symbol that no row matches is ignored, and the widgets keep what they show.
      if (row) select(row);
    });
    return () => setWatchlistPageSelect(null);
  }, [select]);
}

type ContentProps = {
  /**
   * Both types are derived from the functions that make or take the values, so a change there
   * shows up here as a type error.
   */
  list: ReturnType<typeof useWatchlistMarketRows>;
  activeLink: Parameters<typeof resolveActiveWatchlistSymbol>[1];
  onSelect: (row: WatchlistRow) => void;
};

function StripContent({ list, activeLink, onSelect }: ContentProps) {
  const { rows, profiles } = list;
  // Worked out anew at each render instead of being stored, so the marked card and the starting
  // point of a key step are the same symbol.
  const activeSymbol = resolveActiveWatchlistSymbol(rows, activeLink);
  useStripKeys((direction) => {
    const row = pickAdjacentWatchlistRow(rows, profiles, activeSymbol, direction);
    if (row) onSelect(row);
    // Tells useStripKeys whether the key was used: null means there was no row to go to, and the
    // key press then keeps its default effect.
    return row !== null;
  });
  return (
    <>
      <StripCards list={list} activeSymbol={activeSymbol} onSelect={onSelect} />
      <div className="flex shrink-0 items-center gap-2 px-2">
        <WatchlistProductSelector>
          <Button
            variant="outline"
            size="icon-xs"
            title="添加自选"
            aria-label="添加自选"
            className="rounded-full"
          >
            <PlusIcon />
          </Button>
        </WatchlistProductSelector>
        {list.error && (
          <RetryNotice onRetry={list.refetch} className="m-0 px-2 py-0.5 text-xs whitespace-nowrap">
            {list.error}
          </RetryNotice>
        )}
      </div>
    </>
  );
}

function NotReady() {
  // Of the phases that end up here, 'login-required' alone gets a button; the others show just the
  // title, as there is nothing to press.
  const { phase, gateTitle } = useCtpTradingSessionView();
  return (
    <div className="flex flex-1 items-center justify-center gap-2 text-xs">
      {phase === 'login-required' ? (
        <>
          <UserRoundIcon aria-hidden="true" className="size-4 text-muted-foreground" />
          <span className="font-semibold">{gateTitle}</span>
          <Button size="xs" onClick={() => ctpFlowCoordinator.execute()}>
            <LogInIcon />
            登录
          </Button>
        </>
      ) : (
        <span className="text-muted-foreground">{gateTitle}</span>
      )}
    </div>
  );
}
