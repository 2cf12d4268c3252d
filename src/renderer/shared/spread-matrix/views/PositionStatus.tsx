/*
 * Tells how current the quotes are and, below that, where the spread stands in its own history.
 * The latest quote feeds the notice and the reference feeds the meter and the line of text, so
 * either part can lack data without hiding the other.
 */
import type { LatestSpread, SpreadReference } from '@/http/spreads/spreads-contract';
import { hasObservedQuote, quoteStatusLabel } from '../rules/quote-source';
import { quoteAge, spreadNumber } from '../rules/spread-texts';
import { DetailNotice, PercentileMeter } from './blocks';

interface Props {
  latest: LatestSpread;
  position: SpreadReference;
  /** Stands where the place in history would. */
  missingText?: string;
}

/** How fresh the prices are, and where in its history the spread stands. */
export function PositionStatus({ latest, position, missingText }: Props) {
  // Null alone means that there is no place in history; a percentile of 0 is a real reading and
  // gets its line. When it is null and missingText isn't given, nothing stands below the meter.
  const { percentile, n_years: years, n_days: days } = position;
  return (
    <div className="grid gap-2">
      <DetailNotice>
        <strong className="text-foreground">{quoteStatusLabel(latest) ?? '—'}</strong> · 时差{' '}
        {quoteAge(latest.quote_gap_minutes)}
        {hasObservedQuote(latest) && ' · CTP 观测'}
      </DetailNotice>
      <PercentileMeter percentile={percentile} lowLabel="P0" midLabel="P50" highLabel="P100" />
      {percentile === null ? (
        missingText && <p className="text-xs text-muted-foreground">{missingText}</p>
      ) : (
        <p className="text-xs text-muted-foreground">
          P{spreadNumber(percentile, 1)} · {years ?? '—'} 年 / {days ?? '—'} 组
        </p>
      )}
    </div>
  );
}
