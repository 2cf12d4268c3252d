import { LockIcon, LockOpenIcon } from 'lucide-react';
import {
  CHART_FREQ_LABELS,
  CHART_WINDOW_FREQS,
  CHART_WINDOW_LABELS,
  CHART_WINDOWS,
  type ChartFreq,
  type ChartWindow,
} from '@/shared-core/calendar/chart-timeframes';
import { Button } from '@/ui/Button';
import type { ChartTarget } from './chart-target';
import { FreqMenu } from './FreqMenu';
import { Chips, Dropdown } from './pickers';

const TARGET_LABELS: Readonly<Record<ChartTarget, string>> = { option: '期权', underlying: '标的' };
const BOTH_TARGETS: readonly ChartTarget[] = ['option', 'underlying'];

interface Props {
  window: ChartWindow;
  freq: ChartFreq;
  favoriteFreqs: readonly ChartFreq[];
  chartTarget?: ChartTarget;
  chartTargets?: readonly ChartTarget[];
  isYAxisAutoScaleLocked: boolean;
  onWindowChange: (window: ChartWindow) => void;
  onFreqChange: (freq: ChartFreq) => void;
  onFavoriteFreqToggle: (freq: ChartFreq) => void;
  /** Without it there is nothing to choose between. */
  onChartTargetChange?: ((target: ChartTarget) => void) | undefined;
  onResetYAxisAutoScale: () => void;
}

/** Which span of time a chart shows, in bars of which length. */
export function ChartTimeControls(props: Props) {
  const { window, freq, favoriteFreqs, onWindowChange, onFreqChange, isYAxisAutoScaleLocked } = props;
  const { chartTarget = 'underlying', chartTargets = BOTH_TARGETS, onChartTargetChange } = props;
  const labels = CHART_WINDOW_LABELS;
  const windows = { items: CHART_WINDOWS, labels, value: window, onChange: onWindowChange };
  const isOffered = (item: ChartFreq) => CHART_WINDOW_FREQS[window].includes(item);
  const [firstTarget = chartTarget] = chartTargets;
  const autoScaleTitle = isYAxisAutoScaleLocked ? 'Y轴已自动缩放' : '恢复Y轴自动缩放';
  return (
    <div className="@container shrink-0 border-t [@container(max-height:9rem)]:hidden">
      <div className="flex h-7 items-center gap-0.5 overflow-hidden px-1.5 text-2xs">
        <div className="hidden items-center gap-0.5 @min-[28rem]:flex">
          <Chips {...windows} />
        </div>
        <div className="@min-[28rem]:hidden">
          <Dropdown {...windows} label="窗口" ariaLabel="选择图表时间范围" />
        </div>
        {favoriteFreqs.length > 0 && (
          <div className="ml-1 hidden items-center gap-0.5 border-l pl-2 @min-[32rem]:flex">
            <span className="text-muted-foreground">周期:</span>
            <Chips
              items={favoriteFreqs}
              labels={CHART_FREQ_LABELS}
              value={freq}
              onChange={onFreqChange}
              isDisabled={(item) => !isOffered(item)}
              disabledTitle={(item) => `${CHART_FREQ_LABELS[item]}在当前时间窗口不可用`}
            />
          </div>
        )}
        <FreqMenu
          window={window}
          freq={freq}
          favoriteFreqs={favoriteFreqs}
          onFreqChange={onFreqChange}
          onFavoriteFreqToggle={props.onFavoriteFreqToggle}
        />
        <div className="ml-auto flex items-center gap-0.5">
          {onChartTargetChange &&
            (chartTargets.length === 1 ? (
              <span className="px-1.5 text-muted-foreground">{TARGET_LABELS[firstTarget]}</span>
            ) : (
              <Dropdown
                items={chartTargets}
                labels={TARGET_LABELS}
                onChange={onChartTargetChange}
                value={chartTargets.includes(chartTarget) ? chartTarget : firstTarget}
                ariaLabel="选择期权或标的"
              />
            ))}
          <Button
            variant="ghost"
            size="mini"
            aria-label={autoScaleTitle}
            title={autoScaleTitle}
            disabled={isYAxisAutoScaleLocked}
            onClick={props.onResetYAxisAutoScale}
          >
            {isYAxisAutoScaleLocked ? <LockIcon /> : <LockOpenIcon />}
            <span className="hidden @min-[28rem]:inline">自动缩放</span>
          </Button>
        </div>
      </div>
    </div>
  );
}
