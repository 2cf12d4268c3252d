/*
 * Chooses which structure the key-level card shows and gives its parts matching sources. While the
 * session is awaited, the live data are the last valid structure and a frame is ignored; otherwise
 * a frame goes before the live data. Levels, price, hedge and confidence follow from that one
 * choice, so a replayed moment is not mixed with the present quote.
 */
import { useSyncExternalStore } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import type { GexLiveStructure, GexReplayFrame } from '@/http/gamma/gamma-contract';
import { SECOND_MS } from '@/shared-core/clock';
import { everySecond } from '../../../ground/window/second-hand';
import { positiveSpot } from '../records/gex-values';
import type { GexSymbol } from '../structure/gex-symbol';
import {
  type GexConfidence,
  selectKeyLevelsConfidence,
  selectKeyLevelsFromFrame,
  selectKeyLevelsFromLive,
  selectKeyLevelsHedge,
} from '../structure/key-levels';
import { snapshotAsOfLabel } from '../structure/live-structure';
import { useGexHeaderMarketData } from '../structure/use-header-quote';
import { KeyLevelsCard } from './KeyLevelsCard';
import type { NetGexTrack } from './use-net-track';

interface Props {
  symbol: GexSymbol;
  live: GexLiveStructure;
  /** The moment that is replayed. */
  frame: GexReplayFrame | null;
  track: NetGexTrack;
  allMonths: GexLiveStructure | null;
}

/**
 * Changes once in 30 seconds: 60000 ms and 89999 ms both give 2, 90000 ms gives 3. React compares
 * this number at each tick and renders again only when it differs.
 */
const readHalfMinute = () => Math.floor(Date.now() / (30 * SECOND_MS));

/** The structure of the moment that the page shows: now, a replayed one, or the last one of the session before. */
export function KeyLevelsPanel({ symbol, live, frame: given, track, allMonths }: Props) {
  const { profile, expiry } = symbol;
  const isAwaiting = live.awaiting_session;
  const frame = isAwaiting ? null : given;
  const header = useGexHeaderMarketData(symbol);
  // Data grow old without anything coming in.
  useSyncExternalStore(everySecond, readHalfMinute);
  const asOf = snapshotAsOfLabel(live);
  const data = frame
    ? selectKeyLevelsFromFrame(frame)
    : selectKeyLevelsFromLive(live, expiry, isAwaiting ? null : allMonths);

  const confidence = ((): GexConfidence => {
    if (frame) return { label: '回放快照', note: `回放时点 ${frame.ts} · 不代表最新行情`, tone: 'muted' };
    if (isAwaiting) return { label: '最近有效结构', note: asOf ?? '数据时点未知', tone: 'muted' };
    // Depends on the present time as well as on the data, which is why the panel has to render
    // again by the clock.
    return selectKeyLevelsConfidence(live, Date.now());
  })();

  if (!data) return <EmptyDataState variant="minimal" title="该到期月暂无 gamma 数据" />;
  // The live price is the quote, or the spot of the structure when the quote has none. A hedge is
  // given only for the present. A track of fewer than two points is withheld, as the spark needs
  // two to draw a line.
  return (
    <>
      {asOf && <p className="text-2xs text-muted-foreground">{asOf}</p>}
      <KeyLevelsCard
        data={data}
        spot={frame ? positiveSpot(frame.spot) : (positiveSpot(header.price) ?? positiveSpot(live.spot))}
        hedge={frame || isAwaiting ? null : selectKeyLevelsHedge(live, header.price)}
        confidence={confidence}
        pricePrecision={profile.underlyingPricePrecision}
        track={!isAwaiting && track.points.length > 1 ? track : null}
        expiry={expiry}
      />
    </>
  );
}
