/*
 * Shows the net exposure of the moment, or of the point of the day under the pointer, and below it
 * the levels of one month. The hover index lives here: the spark reports it, the card looks up the
 * point in the track and passes its value to selectNetGexDisplay. What comes back drives the
 * regime chip, the amount and the hedge tip together. The legs and the levels are read from the
 * data itself and do not follow the pointer.
 */
import { useState } from 'react';
import { ActionTip } from '@/components/values/ActionTip';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { cn } from '@/ui/cn';
import { eventHm } from '../records/gex-event';
import { GEX_TERMS, termHover } from '../records/gex-terms';
import {
  type GexConfidence,
  type GexHedge,
  type GexKeyLevels,
  selectNetGexDisplay,
} from '../structure/key-levels';
import { CallPutLegLine } from './CallPutLegLine';
import { GammaRegimeChip } from './GammaRegimeChip';
import { GexAmount } from './GexAmount';
import { HedgeHover } from './HedgeHover';
import { LevelList } from './LevelList';
import { NetGexIntradaySpark } from './NetGexIntradaySpark';
import type { NetGexTrack } from './use-net-track';

const { netGex, netGexSummed, levelsMonthScope } = GEX_TERMS;
/**
 * Looked up by the tone of the confidence, so a new tone needs its class here.
 */
const TONES = { good: 'bg-down/70', warn: 'bg-warning', muted: 'bg-muted-foreground/50' } as const;

interface Props {
  data: GexKeyLevels;
  spot: number | null;
  hedge: GexHedge | null;
  confidence: GexConfidence;
  pricePrecision: number;
  track: NetGexTrack | null;
  /** The month of walls and flip, and of the curve unless that is the sum of all. */
  expiry: string;
}

/** The net exposure with its day, and the levels of one month. A point of the day that is pointed at shows its own value. */
export function KeyLevelsCard(props: Props) {
  const { data, spot, hedge, confidence, pricePrecision, track, expiry } = props;
  const [hoverIndex, setHoverIndex] = useState<number | null>(null);
  // An index can outlive its point when the track gets shorter or goes away. The lookup then gives
  // undefined, and the card falls back to the current value.
  const hovered = hoverIndex === null ? undefined : track?.points[hoverIndex];
  // This isSummed belongs to the number on show and can come from the track, whereas data.isSummed
  // further down belongs to the current data and decides on the note about the month. The
  // remaining fields go to HedgeHover as a whole, and without a hedge among them the tip is left
  // out.
  const {
    netGexBn: net,
    isSummed,
    ...shown
  } = selectNetGexDisplay(
    data,
    hedge,
    hovered && { netGexBn: hovered.v, isSummed: track?.isSummed ?? false },
  );
  // These are the legs of the current value and would not add up to a hovered one. The line is
  // therefore made invisible while a point is hovered; it keeps its space, so the list below does
  // not jump.
  const { callGexBn, putGexBn } = data;
  const month = formatYYMM(expiry);
  // An empty label or note is dropped before joining, which avoids a dangling separator. The
  // result is both the tip and the spoken name of the dot, whose colour alone would say nothing to
  // a screen reader.
  const certainty = [confidence.label, confidence.note].filter(Boolean).join(' · ');
  // The net value is compared with null and not tested for truth, because zero is a value to show
  // and only null becomes the dash.
  return (
    <section aria-label="关键位" className="grid gap-2">
      <header className="flex h-6 items-center gap-1.5">
        <ActionTip
          showIcon={false}
          side="top"
          align="start"
          content={certainty}
          trigger={
            <span
              role="img"
              aria-label={certainty}
              className={cn('m-1 size-1.5 rounded-full', TONES[confidence.tone])}
            />
          }
        />
        {net !== null && <GammaRegimeChip netGexBn={net} />}
        <span className="ml-auto flex items-baseline gap-1.5">
          {isSummed && net !== null && (
            <ActionTip
              showIcon={false}
              side="top"
              triggerClassName="text-2xs text-muted-foreground"
              trigger={netGexSummed.label}
              content={termHover(netGexSummed)}
            />
          )}
          {net === null ? (
            <span className="text-muted-foreground">—</span>
          ) : (
            <ActionTip
              showIcon={false}
              side="top"
              align="end"
              trigger={<GexAmount bn={net} className="text-base font-semibold" />}
              content={isSummed ? `${termHover(netGex)} ${termHover(netGexSummed)}` : termHover(netGex)}
            />
          )}
        </span>
        {shown.hedge && net !== null && <HedgeHover {...shown} netGexBn={net} hedge={shown.hedge} />}
      </header>
      {track && (
        <div>
          <NetGexIntradaySpark
            track={track.points}
            hoverIndex={hoverIndex}
            onHoverIndexChange={setHoverIndex}
          />
          <p className="text-center text-2xs text-muted-foreground tabular-nums">
            {track.isSummed ? netGexSummed.label : month}{' '}
            {hovered ? `${eventHm(hovered.ts)} 历史净 GEX` : '当日净 GEX'}
          </p>
        </div>
      )}
      {callGexBn !== null && putGexBn !== null && (
        <div className={cn(hovered && 'invisible')}>
          <CallPutLegLine callGexBn={callGexBn} putGexBn={putGexBn} />
        </div>
      )}
      <LevelList levels={data} spot={spot} pricePrecision={pricePrecision} />
      {data.isSummed && (
        <p className="text-2xs text-muted-foreground">
          <ActionTip
            showIcon={false}
            side="top"
            trigger={levelsMonthScope.label}
            content={termHover(levelsMonthScope)}
          />{' '}
          · <b>{month}</b>
        </p>
      )}
    </section>
  );
}
