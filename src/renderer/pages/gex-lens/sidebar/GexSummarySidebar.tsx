/*
 * Builds the column of key levels, heat map and flows for one month of a product. The structure
 * session comes from the parent or from one of its own, and its state decides between an error
 * with a retry, placeholders and the sections. A second query asks for all months and feeds the
 * track, the key levels and the heat map; its failure does not replace the other sections. A
 * replayed frame goes to the track and the key levels, while the heat map and the flows stay at
 * the present and say so.
 */
import { useQuery } from '@tanstack/react-query';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { ActionTip } from '@/components/values/ActionTip';
import type { GexReplayFrame } from '@/http/gamma/gamma-contract';
import { gexQueries } from '@/http/gamma/gamma-queries';
import { GEX_TERMS, termHover } from '../records/gex-terms';
import type { GexSymbol } from '../structure/gex-symbol';
import { pickExpiryBucket } from '../structure/live-structure';
import { type GexStructureSession, useGexStructureSession } from '../structure/use-structure-session';
import { FlowCard } from './FlowCard';
import { KeyLevelsPanel } from './KeyLevelsPanel';
import { SideSection, SideSectionSkeleton } from './SideSection';
import { StrikeExpiryHeatmapRail } from './StrikeExpiryHeatmapRail';
import { useNetTrack } from './use-net-track';

interface Props {
  symbol: GexSymbol;
  enabled: boolean;
  /** From whoever shows the month beside it; alone it asks for all of it itself. */
  session?: GexStructureSession;
  frames?: readonly GexReplayFrame[];
  /** The moment that is replayed. */
  frame?: GexReplayFrame | null;
}

const { flow } = GEX_TERMS;

/** What the month's gamma looks like, beside its chart. */
export function GexSummarySidebar({ symbol, enabled, session, frames, frame = null }: Props) {
  // Hooks cannot be called conditionally, so this one runs in any case and is merely switched off
  // when the parent passes a session in.
  const own = useGexStructureSession(symbol, enabled && !session, '');
  const { state, live, reload } = session ?? own;
  const allMonths = useQuery({
    ...gexQueries.latestStrikeExpiry(symbol.productOpt),
    enabled,
  });
  // Empty while nothing live has come or the session is still awaited; the track gets no trading
  // day then.
  const date = live && !live.awaiting_session ? live.replay_date : '';
  const track = useNetTrack({ symbol, date, allMonths: allMonths.data, enabled, frames, frame });
  if (state.kind === 'error') {
    // The retry swallows its rejection, so that another failure does not end as an unhandled one.
    return (
      <LoadFailed
        title="当前品种 GEX 结构暂不可用"
        error={state.error}
        onRetry={() => reload().catch(() => undefined)}
        className="h-full"
      />
    );
  }
  if (state.kind !== 'ready') {
    return (
      <>
        <SideSectionSkeleton title="当前结构" rows={5} />
        <SideSectionSkeleton title="行权价 × 到期月" rows={6} />
        <SideSectionSkeleton title="Gamma 变化" rows={3} />
      </>
    );
  }
  // When a refresh has failed but there is still something to show, failedSince is set: the notice
  // goes on top and the sections stay.
  const { focus, failedSince } = state;
  // While the session is awaited a frame does not count as a replay; KeyLevelsPanel ignores it by
  // the same rule.
  const isReplay = frame !== null && !focus.awaiting_session;
  return (
    <>
      {failedSince !== null && (
        <FailedRefreshNotice since={failedSince} onRetry={() => reload().catch(() => undefined)} />
      )}
      <SideSection title="当前结构">
        <KeyLevelsPanel
          symbol={symbol}
          live={focus}
          frame={frame}
          track={track}
          allMonths={allMonths.data ?? null}
        />
      </SideSection>
      {!focus.awaiting_session && (
        <>
          <StrikeExpiryHeatmapRail symbol={symbol} query={allMonths} isReplay={isReplay} />
          <SideSection
            title={flow.label}
            heading={
              <>
                <ActionTip showIcon={false} side="top" trigger={flow.label} content={termHover(flow)} />
                {isReplay && <span className="font-normal"> · 当前值，不随回放</span>}
              </>
            }
          >
            <FlowCard flows={pickExpiryBucket(focus.flows_by_exp, symbol.expiry)} />
          </SideSection>
        </>
      )}
    </>
  );
}
