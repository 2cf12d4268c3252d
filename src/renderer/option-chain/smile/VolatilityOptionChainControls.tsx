/*
 * Supplies a widget's header controls: the switch between its views and the product selector, with
 * a notice while the trading session is not ready. The grouped flag sends the product part either
 * beside the switch or to the end of the header, so it appears in one of the two places and not in
 * both.
 */
import { TableChartViewTabs } from '@/components/navigation/TableChartViewTabs';
import { AnalysisProductSelector } from '../../market-parts/AnalysisProductSelector';
import { useCtpSession } from '../../trading/provider/hooks';
import type { WidgetControlProps } from '../../workspace/catalogue/widget-view';
import { readVolatilityOptionChainConfig } from './chain-view-config';

const VIEW_ONLY = '交易未就绪，仅查看';

function ProductAndReadiness(props: WidgetControlProps) {
  const { status } = useCtpSession();
  // The notice has a huge shrink factor, so it gives up its width before the selector does; its
  // title keeps the full text readable.
  return (
    <div className="flex min-w-0 items-center gap-2">
      {status !== 'ready' && (
        <span title={VIEW_ONLY} className="shrink-[999999] truncate text-2xs text-destructive">
          {VIEW_ONLY}
        </span>
      )}
      <AnalysisProductSelector {...props} showExpiration />
    </div>
  );
}

/** The two views; in a group, which has no controls at its end, the product too. */
export function VolatilityOptionChainHeaderActions(props: WidgetControlProps) {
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

export const VolatilityOptionChainEndHeaderActions = (props: WidgetControlProps) =>
  !props.grouped && <ProductAndReadiness {...props} />;
