import { useState } from 'react';
import { TopStrip } from '@/components/decorative/TopStrip';
import { PillTabs } from '@/components/navigation/PillTabs';
import {
  trackGexSpreadsActivated,
  trackGexSpreadsPageViewed,
  useProductPageViewed,
} from '../../ground/session/page-events';
import { CalendarViews } from './calendar/CalendarViews';
import { useWatchlist } from './calendar/use-watchlist';
import { EmbeddedSpreadsWorkbench } from './embedded/EmbeddedSpreadsWorkbench';
import type { DeskContext } from './embedded/use-desk-spreads';
import { SpreadsHelpDrawer } from './help/SpreadsHelpDrawer';
import { PairViews } from './pairs/PairViews';

const KINDS = [
  { key: 'calendar', label: '同品种跨月' },
  { key: 'intercommodity', label: '跨品种同月' },
] as const;
type Kind = (typeof KINDS)[number]['key'];

/** Spreads of today among those of earlier years: between months, and between products. */
function StandaloneSpreadsWorkbench() {
  const [kind, setKind] = useState<Kind>('calendar');
  const watchlist = useWatchlist();
  useProductPageViewed(trackGexSpreadsPageViewed);
  const show = (next: Kind) => {
    setKind(next);
    trackGexSpreadsActivated('kind_switch');
  };
  return (
    <main className="flex h-full flex-col bg-muted/40">
      <TopStrip title={`期货价差历史 · ${kind === 'calendar' ? '同品种跨月' : '跨品种同月'}`} />
      <nav
        aria-label="期货价差历史"
        className="flex shrink-0 items-center justify-between border-b bg-card px-3 py-1"
      >
        <PillTabs items={KINDS} activeKey={kind} onChange={show} />
        <SpreadsHelpDrawer key={kind} kind={kind} />
      </nav>
      <div className="min-h-0 flex-1">
        {kind === 'calendar' ? <CalendarViews watchlist={watchlist} /> : <PairViews />}
      </div>
    </main>
  );
}

interface Props {
  /** The product and month of a page that holds the workbench; without one it is a page of its own. */
  context?: DeskContext;
  active?: boolean;
}

export const SpreadsWorkbench = ({ context, active = true }: Props) =>
  context ? (
    <EmbeddedSpreadsWorkbench
      key={`${context.profile.symbolId}:${context.expiration}`}
      context={context}
      active={active}
    />
  ) : (
    <StandaloneSpreadsWorkbench />
  );
