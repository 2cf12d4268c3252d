import { useQuery } from '@tanstack/react-query';
import { ChartCandlestickIcon, ChartLineIcon } from 'lucide-react';
import { memo } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import { ActionTip } from '@/components/values/ActionTip';
import { optionsQueries } from '@/http/charts/options-queries';
import {
  getAvailableLightChartModeOptions,
  resolveLightChartMainSeriesStyle,
} from '@/shared-core/series/light-chart-modes';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Switch } from '@/ui/Switch';
import { TooltipContents } from '../../../ground/shortcuts/help-texts';
import { OverlayMenu } from '../../../shared/market-parts/chart-controls/OverlayMenu';
import { OverlaySwitch } from '../../../shared/market-parts/chart-controls/OverlaySwitch';
import { indicatorsOf } from '../chart/indicators';
import { type LightChartSymbol, useChartMode, useChartSettings } from '../page-contract';

const STYLES = [
  { key: 'baseline', title: '面积', label: <ChartLineIcon />, className: 'px-1.5!' },
  { key: 'candlestick', title: 'K线', label: <ChartCandlestickIcon />, className: 'px-1.5!' },
] as const;

const HELP: Readonly<Record<string, string | undefined>> = {
  volatility: TooltipContents.atmv_current,
  rv: TooltipContents.rv22,
  skew: TooltipContents.skew_current,
};

const LABEL_CLASS = {
  volatility: 'text-[var(--zent-iv)]',
  rv: 'text-[var(--zent-rv)]',
  skew: 'text-[var(--zent-skew)]',
  openInterest: undefined,
} as const;

export const Divider = () => <span aria-hidden="true" className="h-4 w-px shrink-0 bg-border" />;

function ExpectedMoveSwitch({ symbol, isDaily }: { symbol: LightChartSymbol; isDaily: boolean }) {
  const isOn = useChartSettings((state) => state.showExpectedMoveLines);
  const turn = useChartSettings((state) => state.setShowExpectedMoveLines);
  const id = 'light-chart-expected-move-switch';
  // The chart asks for them.
  const moves = useQuery({
    ...optionsQueries.expectedMoves(symbol.profile.productUnd, symbol.expiry),
    enabled: false,
  });
  return (
    <>
      <div className="flex items-center gap-1.5" title={isDaily ? undefined : '仅日线模式下可用'}>
        <Switch id={id} checked={isOn} disabled={!isDaily} onCheckedChange={turn} />
        <label
          htmlFor={id}
          className={cn('text-xs whitespace-nowrap', !isDaily && 'cursor-not-allowed text-muted-foreground')}
        >
          预期波动
        </label>
        <ActionTip trigger="" content={TooltipContents.expected_move_line} triggerMode="icon" />
      </div>
      {isOn && isDaily && moves.isError && (
        <span role="alert" className="flex items-center gap-1.5 text-xs whitespace-nowrap text-warning">
          预期波动加载失败
          <Button variant="outline" size="mini" onClick={() => void moves.refetch()}>
            重试
          </Button>
        </span>
      )}
    </>
  );
}

/** What of the month is drawn, and how. */
export const ChartControls = memo(function ChartControls({ symbol }: { symbol: LightChartSymbol }) {
  const { profile } = symbol;
  const mode = useChartMode(symbol);
  const {
    enabledIndicators,
    mainSeriesStyleByResolution,
    setResolution,
    setMainSeriesStyle,
    toggleIndicator,
  } = useChartSettings((state) => state);
  return (
    <div className="flex flex-wrap items-center gap-2">
      {/* biome-ignore lint/a11y/useSemanticElements: no form */}
      <div role="group" aria-label="图表周期" className="flex">
        {getAvailableLightChartModeOptions(profile).map(({ value, label }) => (
          <button
            key={value}
            type="button"
            aria-pressed={value === mode}
            onClick={() => value !== mode && setResolution(value)}
            className={cn(
              'h-7 border-b-2 px-2 text-xs whitespace-nowrap',
              value === mode
                ? 'border-primary font-semibold text-foreground'
                : 'border-transparent text-muted-foreground hover:text-foreground',
            )}
          >
            {label}
          </button>
        ))}
      </div>
      <Divider />
      <PillTabs
        items={STYLES}
        activeKey={resolveLightChartMainSeriesStyle(mode, mainSeriesStyleByResolution)}
        onChange={(style) => setMainSeriesStyle(mode, style)}
        variant="soft"
        layoutId={mode}
      />
      <Divider />
      <OverlayMenu label="指标" align="start">
        {indicatorsOf(profile).map(({ key, label, mode: only }) => (
          <OverlaySwitch
            key={key}
            id={key === 'skew' ? 'light-chart-skew' : `light-chart-indicator-${key}`}
            label={label}
            labelClassName={LABEL_CLASS[key]}
            description={HELP[key]}
            checked={enabledIndicators.includes(key)}
            disabled={only !== undefined && only !== mode}
            onCheckedChange={(isOn) => isOn !== enabledIndicators.includes(key) && toggleIndicator(key)}
          />
        ))}
      </OverlayMenu>
      <Divider />
      <ExpectedMoveSwitch symbol={symbol} isDaily={mode === '1D'} />
    </div>
  );
});
