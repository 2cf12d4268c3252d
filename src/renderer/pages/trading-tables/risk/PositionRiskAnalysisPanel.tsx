import { useQuery } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { marketQueries } from '@/http/market/market-queries';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { WidgetNotice } from '../../../ground/desk/catalogue/WidgetNotice';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { parseSorting } from '../../../ground/desk/tabs/table-config';
import type { WidgetConfig } from '../../../ground/desk/tabs/workspace-tab';
import { onTradingDayStart } from '../../../shared/market-parts/refresh/trading-day-start';
import { OptionStrategyAnalysisView } from '../../../shared/payoff/analysis/OptionStrategyAnalysisView';
import { useOrderTicketStrategySession } from '../../../shared/payoff/sessions/use-order-ticket-strategy-session';
import { NoProduct } from '../../../shared/products/link/NoProduct';
import { useWorkspaceProductSelection } from '../../../shared/products/link/use-workspace-product-selection';
import { useLiveMarketData } from '../../../shared/products/live-market/use-live-market-data';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import type { Market } from '../positions/model/live-figures';
import { useLiveMarket } from '../positions/use-live-market';
import { arrangeRiskRows } from './arrange-risk';
import { buildCurveInput, type CurveInput, getCurveKey, leaveOutUnquoted } from './curve-legs';
import { LeftOutNote } from './LeftOutNote';
import { POSITION_RISK_DEFAULT_SORTING, readPositionRiskGroupingMode } from './risk-config';
import type { PositionRiskEntry } from './risk-context';
import { buildPositionRiskRows, riskPositionsIn } from './risk-rows';

type PanelProps = WidgetBodyProps & {
  /** Those that the widget's table would show. */
  entries: readonly PositionRiskEntry[];
};

/** What the positions in one product stand to gain or lose, at any price of the underlying. */
export default function PositionRiskAnalysisPanel({ entries, ...props }: PanelProps) {
  const { config, onConfigChange, instrumentLink, widgetId } = props;
  const { activeProfile } = useWorkspaceProductSelection(instrumentLink, widgetId);

  const market = useLiveMarket();
  const hasChoice = Boolean(instrumentLink.productSelection || String(config.productUnd ?? '').trim());
  useEffect(() => {
    const productUnd = hasChoice ? undefined : getFirstProduct(entries, config, market);
    if (productUnd) onConfigChange({ ...config, productUnd });
  }, [hasChoice, entries, market, config, onConfigChange]);

  const input = useCurveInput(entries, activeProfile);
  if (!activeProfile) {
    return (
      <NoProduct>
        <WidgetNotice>请在右上角选择品种以查看盈亏曲线</WidgetNotice>
      </NoProduct>
    );
  }
  if (!input) return <WidgetNotice>{activeProfile.productAlias} 暂无持仓</WidgetNotice>;
  return (
    <QuotedCurve key={activeProfile.productUnd} widgetId={widgetId} profile={activeProfile} input={input} />
  );
}

/** The curve is drawn on the same market data. */
function QuotedCurve({ profile, input, widgetId }: CurveProps) {
  const { data } = useQuery(marketQueries.dto(profile.productUnd, [...input.expirations]));
  const quoted = data
    ? leaveOutUnquoted(
        input,
        data,
        profile.availableExpirations.map(({ exp }) => exp),
      )
    : input;
  const shown = useSameCurve(quoted);
  if (!shown) return <WidgetNotice>{profile.productAlias} 的持仓合约暂无期权行情，无法绘制曲线</WidgetNotice>;
  return <Curve widgetId={widgetId} profile={profile} input={shown} />;
}

/** That of the table's first row. Its options' greeks are not known here. */
function getFirstProduct(
  entries: readonly PositionRiskEntry[],
  config: WidgetConfig,
  market: Market,
): string | undefined {
  const [first] = arrangeRiskRows(
    buildPositionRiskRows(entries),
    readPositionRiskGroupingMode(config) === 'product',
    parseSorting(config, POSITION_RISK_DEFAULT_SORTING),
    { ...market, readGreeks: () => new Map() },
  );
  return first && riskPositionsIn(first)[0]?.context.productUnd;
}

/** The same input as long as it says the same: prices come and go many times a second. */
function useCurveInput(
  entries: readonly PositionRiskEntry[],
  profile: ProductProfile | null | undefined,
): CurveInput | undefined {
  const instruments = useCtpTradingState((state) => state.instruments);
  const products = useCtpTradingState((state) => state.products);
  const current = useMemo(
    () =>
      profile
        ? buildCurveInput({
            entries,
            productUnd: profile.productUnd,
            listedMonths: profile.availableExpirations.map(({ exp }) => exp),
            instruments,
            products,
          })
        : undefined,
    [entries, profile, instruments, products],
  );
  return useSameCurve(current);
}

function useSameCurve(current: CurveInput | undefined): CurveInput | undefined {
  const key = getCurveKey(current);
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  return useMemo(() => current, [key]);
}

type CurveProps = { widgetId: string; profile: ProductProfile; input: CurveInput };

function Curve({ widgetId, profile, input }: CurveProps) {
  const { activeExpiration, expirations, optionLegs, underlyingLegs } = input;
  const market = useLiveMarketData({
    ownerId: `position-risk-chart:${widgetId}`,
    profile,
    activeExpiration,
    expirations,
  });
  const session = useOrderTicketStrategySession({
    scope: 'local',
    includeFullSeries: false,
    optionLegs,
    underlyingLegs,
    activeProfile: profile,
    activeExpiration,
    marketDataDto: market.dto,
    marketDataEpoch: market.epoch,
    spotDto: market.spotDto,
    spotEpoch: market.spotEpoch,
  });

  // There is no slider for the range here: other legs and another day take the one that suits them.
  const { setView } = session.actions;
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useEffect(() => setView({ range: undefined }), [input, setView]);
  useEffect(() => onTradingDayStart(() => setView({ range: undefined })), [setView]);

  if (market.isError) return <LoadFailed title="期权链数据加载失败" onRetry={market.retry} />;
  if (!market.dto) return <WidgetNotice>正在加载期权链数据...</WidgetNotice>;
  return (
    <div className="flex min-h-0 flex-1 flex-col gap-1 overflow-y-auto p-2">
      <div className="min-h-64 flex-1">
        <OptionStrategyAnalysisView
          activeExpiration={activeExpiration}
          activeProfile={profile}
          marketDataDto={market.dto}
          session={session}
          showControls={false}
          domainUnderlyingPrice={market.domainPrice}
          overlayUnderlyingPrice={market.spotPrice}
        />
      </div>
      <LeftOutNote lots={input.leftOut} />
    </div>
  );
}
