import type { ComponentType } from 'react';
import type { PictureProps } from './Picture';
import { SvgAccountSummaryPreview } from './SvgAccountSummaryPreview';
import { SvgAdvancedChartPreview } from './SvgAdvancedChartPreview';
import { SvgDot } from './SvgDot';
import { SvgFuturePositionRankPreview } from './SvgFuturePositionRankPreview';
import { SvgKlineChartPreview } from './SvgKlineChartPreview';
import { SvgLadderOrderPreview } from './SvgLadderOrderPreview';
import { SvgOptionChainPreview } from './SvgOptionChainPreview';
import { SvgStrikePositionPreview } from './SvgStrikePositionPreview';
import { SvgVolatility2DGridPreview } from './SvgVolatility2DGridPreview';
import { SvgVolatility2DPreview } from './SvgVolatility2DPreview';
import { SvgVolatilityAnalysisPreview } from './SvgVolatilityAnalysisPreview';
import {
  SvgCombinationPositionsPreview,
  SvgInfoRatePreview,
  SvgOrdersPreviews,
  SvgPositionRiskPreview,
  SvgPositionsPreview,
  SvgTradesPreview,
  SvgWatchlistPreview,
} from './table-pictures';

/** Each widget type names one of them; "dot" is the empty desk. */
export const PICTURES: ReadonlyMap<string, ComponentType<PictureProps>> = new Map([
  ['account-summary-preview', SvgAccountSummaryPreview],
  ['advanced-chart-preview', SvgAdvancedChartPreview],
  ['combination-positions-preview', SvgCombinationPositionsPreview],
  ['dot', SvgDot],
  ['future-position-rank-preview', SvgFuturePositionRankPreview],
  ['info-rate-preview', SvgInfoRatePreview],
  ['kline-chart-preview', SvgKlineChartPreview],
  ['ladder-order-preview', SvgLadderOrderPreview],
  ['option-chain-preview', SvgOptionChainPreview],
  ['orders-previews', SvgOrdersPreviews],
  ['position-risk-preview', SvgPositionRiskPreview],
  ['positions-preview', SvgPositionsPreview],
  ['strike-position-preview', SvgStrikePositionPreview],
  ['trades-preview', SvgTradesPreview],
  ['volatility-2d-grid-preview', SvgVolatility2DGridPreview],
  ['volatility-2d-preview', SvgVolatility2DPreview],
  ['volatility-analysis-preview', SvgVolatilityAnalysisPreview],
  ['watchlist-preview', SvgWatchlistPreview],
]);
