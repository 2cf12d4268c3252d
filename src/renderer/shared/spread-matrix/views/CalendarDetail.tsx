/*
 * Lays out the detail view of a calendar spread, from a one-sentence reading at the top down to
 * data quality notes in the footer. A single CalendarSpreadDetail feeds everything: the two legs
 * become table rows, the figures and the position go to SpreadFigures and PositionStatus, and the
 * yearly series goes to YearOverlay. Nothing is fetched or kept in state here, so the view follows
 * its props. The spread is read as near month minus far month throughout, which is what gives its
 * sign a meaning.
 */
import type { CalendarSpreadDetail } from '@/http/spreads/spreads-api';
import type { SpreadState, SpreadTier } from '@/http/spreads/spreads-contract';
import { legQuote, legQuoteClock } from '../rules/quote-source';
import { padMonth, quoteTime, spreadNumber } from '../rules/spread-texts';
import { SpreadCallout } from './blocks';
import { YearOverlay } from './chart/YearOverlay';
import type { OverlayDensity } from './chart/year-lines';
import { PositionStatus } from './PositionStatus';
import { SpreadFigures } from './SpreadFigures';

/**
 * Being a Record over SpreadTier, this has to name every tier of the type or it won't compile. The
 * lookup below still falls back to the raw tier, for a value that arrives at run time without
 * being in the type.
 */
const TIER_LABELS: Readonly<Record<SpreadTier, string>> = {
  default_candidate: '常用组合',
  extended: '扩展组合',
  observe: '观察组合',
  insufficient_overlap: '历史活跃较少',
  historical_only: '仅历史',
};

const STATE_LABELS: Readonly<Record<SpreadState, string>> = {
  ok: '可比较',
  insufficient_history: '同期年度样本不足',
  no_price: '缺少合约价格',
};

/**
 * Null has to be tested first, as a missing price is not a spread of zero. The word carries the
 * sign and the number is made absolute: -12 reads as 便宜 with the text for 12, never as "cheaper by
 * minus 12".
 */
function readingOf(spread: number | null): string {
  if (spread === null) return '等待两个合约的有效价格';
  if (spread === 0) return '近月与远月报价相同';
  return `近月比远月${spread > 0 ? '贵' : '便宜'} ${spreadNumber(Math.abs(spread))}`;
}

/**
 * An unknown year becomes a dash while the month still shows, since the family fixes the months
 * even when no year is selected.
 */
const deliveryOf = (year: number | null, month: number): string => `${year ?? '—'}年${padMonth(month)}月`;

/**
 * Returns a bare table row, so it has to stand inside a tbody. A leg without a quote time keeps
 * its row and shows a dash for the clock.
 */
function Leg({ data, leg, label }: { data: CalendarSpreadDetail; leg: 'near' | 'far'; label: string }) {
  const { price, code, source } = legQuote(data, leg, leg);
  return (
    <tr>
      <th scope="row" className="py-1 text-left text-xs font-light text-muted-foreground">
        {label}
      </th>
      <td className="font-mono text-base font-semibold">{spreadNumber(price)}</td>
      <td className="font-mono text-xs">{code}</td>
      <td className="text-right text-2xs text-muted-foreground">{legQuoteClock(source) ?? '—'}</td>
    </tr>
  );
}

interface Props {
  data: CalendarSpreadDetail;
  overlayDensity?: OverlayDensity;
}

/** What two months of a product cost against one another, now and in earlier years. */
export function CalendarDetail({ data, overlayDensity = 'sheet' }: Props) {
  // The year is also part of the key of YearOverlay below. Another family or year therefore mounts
  // a new chart, and hidden years or a cursor from the previous one don't carry over.
  const { family, latest, reference, selected_year: year } = data;
  const tier = family.tier && (TIER_LABELS[family.tier] ?? family.tier);
  // The offset counts the years between the two deliveries: 2025 with an offset of 1 gives 2026,
  // and 0 keeps both legs in one year. Without a selected year neither leg gets one.
  const farYear = year === null ? null : year + family.year_offset;
  return (
    <div className="grid gap-3">
      <p className="flex flex-wrap items-baseline gap-x-3 gap-y-1">
        <span className="rounded-sm bg-muted px-1.5 text-2xs text-muted-foreground">{tier ?? '价差'}</span>
        <strong className="text-lg">{readingOf(latest.spread)}</strong>
        <span className="text-xs text-muted-foreground">
          {deliveryOf(year, family.near_month)} → {deliveryOf(farYear, family.far_month)}
        </span>
      </p>
      <table className="w-full rounded-md border border-separate px-3 py-1">
        <tbody>
          <Leg data={data} leg="near" label={`近月 · ${padMonth(family.near_month)}月`} />
          <Leg
            data={data}
            leg="far"
            label={`远月 · ${family.year_offset ? '次年' : ''}${padMonth(family.far_month)}月`}
          />
        </tbody>
      </table>
      <SpreadFigures
        data={data}
        spread={{
          caption: '近月 − 远月',
          value: spreadNumber(latest.spread),
          note: quoteTime(latest.sample_ts),
        }}
      />
      <PositionStatus latest={latest} position={reference} />
      {data.state && data.state !== 'ok' && <SpreadCallout>{STATE_LABELS[data.state]}</SpreadCallout>}
      <YearOverlay
        key={`${family.id}@${year}`}
        series={data.overlay}
        emptyText="暂无历年曲线"
        ariaLabel="历年价差对照"
        cursorLabel="相对交割月首日"
        density={overlayDensity}
      />
      <footer className="grid gap-0.5 text-2xs text-muted-foreground">
        <p>
          {tier}
          {family.selection_reason && ` · ${family.selection_reason}`}
        </p>
        <p>
          同步 {spreadNumber(latest.sync_minutes, 0)} 分 · 弱腿持仓 {spreadNumber(latest.weak_oi, 0)} · 缺口{' '}
          {spreadNumber(data.missing_sample_days, 0)} 日
        </p>
      </footer>
    </div>
  );
}
