import { CHART_WINDOW_LABELS, type ChartWindow } from '@/shared-core/calendar/chart-timeframes';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Slider } from '@/ui/Slider';
import { MarkControl } from './MarkControl';
import { type AxisTick, alignCenterLeft, type RailMark } from './rail';

const ONE_DAY = CHART_WINDOW_LABELS['1D'];

interface UnavailableProps {
  chartWindow: ChartWindow;
  onEnable: () => void;
}

/** Events and their moments belong to one trading day. */
const EventTimelineUnavailable = ({ chartWindow, onEnable }: UnavailableProps) => (
  <div role="status" aria-label="事件时间轴不可用" className="flex h-11 items-center justify-center gap-3">
    <p className="text-muted-foreground">
      <span className="font-medium text-foreground">事件时间轴仅支持{ONE_DAY}</span>　当前为
      {CHART_WINDOW_LABELS[chartWindow]}，切换到{ONE_DAY}后可查看与拖动。
    </p>
    <Button variant="outline" size="xs" onClick={onEnable}>
      切换到{ONE_DAY}
    </Button>
  </div>
);

interface Props extends UnavailableProps {
  frameCount: number;
  frameIndex: number;
  isReplay: boolean;
  marks: readonly RailMark[];
  axisTicks: readonly AxisTick[];
  activeKey: string | undefined;
  onSeek: (index: number) => void;
  onFocusMark: (mark: RailMark) => void;
  /** Where the day's moments could not be loaded. */
  onRetry: (() => void) | undefined;
}

/** The trading day under the chart: its events, and the slider that leads back to any moment of it. */
export function ReplayControls(props: Props) {
  const { frameCount, frameIndex, isReplay, marks, axisTicks, activeKey, chartWindow, onEnable } = props;
  const last = Math.max(0, frameCount - 1);
  return (
    <section
      aria-label={isReplay ? '回放模式' : '最新行情回放'}
      className={cn('min-h-11 shrink-0 border-t px-3', isReplay && 'bg-primary/5')}
    >
      {chartWindow === '1D' ? (
        <>
          <div className={cn('relative', marks.length > 0 ? 'h-8' : 'h-1')}>
            {marks.map((mark) => (
              <MarkControl
                key={mark.key}
                mark={mark}
                isActive={mark.key === activeKey}
                onFocus={props.onFocusMark}
              />
            ))}
          </div>
          <Slider
            aria-label="回放时间"
            min={0}
            max={last}
            step={1}
            value={[Math.min(frameIndex, last)]}
            disabled={last === 0}
            onValueChange={([index = last]) => props.onSeek(index)}
          />
          {props.onRetry && (
            <p role="alert" className="flex items-center justify-center gap-3 py-1 text-warning">
              回放加载失败
              <Button variant="outline" size="mini" onClick={props.onRetry}>
                重试
              </Button>
            </p>
          )}
          {last > 0 && (
            <div className="relative h-4 text-[10px] leading-4 text-muted-foreground tabular-nums">
              {axisTicks.map(({ pct, label, major }) => (
                <span
                  key={pct}
                  className={cn('absolute -translate-x-1/2', !major && 'opacity-70')}
                  style={{ left: alignCenterLeft(pct) }}
                >
                  {label}
                </span>
              ))}
            </div>
          )}
        </>
      ) : (
        <EventTimelineUnavailable chartWindow={chartWindow} onEnable={onEnable} />
      )}
    </section>
  );
}
