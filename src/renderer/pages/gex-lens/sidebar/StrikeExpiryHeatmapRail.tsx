/*
 * Turns the query for all months into a compact heat map of strikes against months, centred on the
 * current quote. A map that has been built stays on show when a later refresh fails, with a notice
 * above it; the full error appears only when there is no map. The quote and the data are those of
 * the present during a replay too, which the heading then says.
 */
import type { UseQueryResult } from '@tanstack/react-query';
import { useMemo } from 'react';
import { FailedRefreshNotice } from '@/components/query-state/FailedRefreshNotice';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { ActionTip } from '@/components/values/ActionTip';
import type { GexLiveStructure } from '@/http/gamma/gamma-contract';
import { GEX_TERMS } from '../records/gex-terms';
import type { GexSymbol } from '../structure/gex-symbol';
import { useGexHeaderMarketData } from '../structure/use-header-quote';
import { buildStrikeExpiryHeatmap } from './heatmap-model';
import { SideSection, SideSectionSkeleton } from './SideSection';
import { StrikeExpiryHeatmapTable } from './StrikeExpiryHeatmapTable';

const TITLE = '行权价 × 到期月';
const { netGex, gammaShare } = GEX_TERMS;

const RAIL_HEAT_HELP = `色深／琥珀色描边 = 更厚；青虚线 = 现价。
格内是${netGex.label}（亿/1%）。— 没有这一档；≈0 太小可忽略。列头${gammaShare.label}是全月占比；现价附近可全是 ≈0，但仍有份额。`;

interface Props {
  symbol: GexSymbol;
  /** Of all months. */
  query: UseQueryResult<GexLiveStructure>;
  isReplay: boolean;
}

/** Where the exposure is thick around the price, and in which month. */
export function StrikeExpiryHeatmapRail({ symbol, query, isReplay }: Props) {
  const { data, isError, error, dataUpdatedAt, refetch } = query;
  const { price: spotOverride } = useGexHeaderMarketData(symbol);
  // Built again only when the data or the price change. The table is memoised and compares this
  // object by reference, so a new one on each render would defeat that.
  const heat = useMemo(
    () => data && buildStrikeExpiryHeatmap(data, { maxColumns: 4, strikeHalfWindow: 4, spotOverride }),
    [data, spotOverride],
  );
  // Neither a map nor an error means that the data have yet to come.
  if (!heat && !isError) return <SideSectionSkeleton title={TITLE} rows={6} />;
  const heading = heat && (
    <>
      <ActionTip showIcon={false} side="top" trigger={TITLE} content={RAIL_HEAT_HELP} />
      {isReplay && <span className="font-normal"> · 当前值，不随回放</span>}
    </>
  );
  // SideSection falls back to its title only for undefined, so any other falsy heading is turned
  // into that; the section keeps its name when loading has failed.
  return (
    <SideSection title={TITLE} heading={heading || undefined}>
      {heat && isError && <FailedRefreshNotice className="m-0" since={dataUpdatedAt} onRetry={refetch} />}
      {!heat && <LoadFailed title="多分月结构暂不可用" error={error} onRetry={refetch} />}
      {heat?.columns.length === 0 && <p className="text-muted-foreground">暂无可用逐档月份</p>}
      {heat && heat.columns.length > 0 && (
        <StrikeExpiryHeatmapTable
          heat={heat}
          activeCode={symbol.expiry}
          pricePrecision={symbol.profile.underlyingPricePrecision}
        />
      )}
    </SideSection>
  );
}
