/*
 * Draws the title-bar controls of the volatility chain: the switch between table and chart, and
 * the product selector with a mark for a trading session that is not ready. Both exported parts
 * look at the grouped flag in opposite ways, so the selector appears in just one of them.
 */
import { TriangleAlertIcon } from 'lucide-react';
import { TableChartViewTabs } from '@/components/navigation/TableChartViewTabs';
import type { WidgetControlProps } from '../../../ground/desk/catalogue/widget-view';
import { AnalysisProductSelector } from '../../../shared/market-parts/AnalysisProductSelector';
import { useCtpSession } from '../../../shared/trading/provider/hooks';
import { readVolatilityOptionChainConfig } from './chain-view-config';

const VIEW_ONLY = '交易未就绪，仅查看';

/**
 * Any status but 'ready' shows the mark. A title bar narrower than 44rem gets the icon and a wider
 * one the words, while the label and tooltip carry the text at both widths.
 */
function ProductAndReadiness(props: WidgetControlProps) {
  const { status } = useCtpSession();
  return (
    <div className="flex min-w-0 items-center gap-2">
      {status !== 'ready' && (
        <span
          role="img"
          aria-label={VIEW_ONLY}
          title={VIEW_ONLY}
          className="shrink-0 text-2xs text-destructive"
        >
          {/* The views stand in the middle of the bar, and would cover the words. */}
          <TriangleAlertIcon aria-hidden="true" className="size-3.5 @min-[44rem]/titlebar:hidden" />
          <span className="hidden @min-[44rem]/titlebar:inline">{VIEW_ONLY}</span>
        </span>
      )}
      <AnalysisProductSelector {...props} showExpiration />
    </div>
  );
}

/** The two views; in a group, which has no controls at its end, the product too. */
export function VolatilityOptionChainHeaderActions(props: WidgetControlProps) {
  // A view change passes on the whole config with viewMode replaced, so the other settings stay in
  // it.
  const { config, onConfigChange } = props;
  return (
    <div className="flex min-w-0 items-center gap-2">
      <TableChartViewTabs
        viewMode={readVolatilityOptionChainConfig(config).viewMode}
        onChange={(viewMode) => onConfigChange({ ...config, viewMode })}
      />
      {props.grouped && <ProductAndReadiness {...props} />}
    </div>
  );
}

/**
 * In a group this yields false, which React renders as nothing.
 */
export const VolatilityOptionChainEndHeaderActions = (props: WidgetControlProps) =>
  !props.grouped && <ProductAndReadiness {...props} />;
