import { LockIcon, LockOpenIcon } from 'lucide-react';
import { useSyncExternalStore } from 'react';
import { periodMs } from '@/shared-core/calendar/bar-times';
import { MINUTE_MS, SECOND_MS } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { everySecond } from '../../../ground/window/second-hand';
import { TIMEZONES } from '../chart/chart-settings';
import type { ChartWidget } from '../chart/chart-widget';
import { TIMEFRAMES, type Timeframe } from '../chart/timeframes';
import type { ZentDatafeed } from '../feed/datafeed';
import { Choice } from './Choice';

interface Props {
  widget: ChartWidget;
  datafeed: ZentDatafeed;
  isAutoScaled: boolean;
  timezone: string;
  onTimezoneChange: (timezone: string) => void;
  onAutoScale: () => void;
}

/** A narrow chart does without them. */
const LESS_WANTED: ReadonlySet<Timeframe> = new Set(['3D', '2W', '3M']);

/** How much of the history is in sight, and how long the running bar still goes on. */
export function TimeframeBar({ widget, datafeed, isAutoScaled, onAutoScale, ...zone }: Props) {
  const autoScaleTitle = isAutoScaled ? 'Y轴已自动缩放' : '恢复Y轴自动缩放';
  return (
    <div className="@container shrink-0 border-t [@container(max-height:9rem)]:hidden">
      <div className="flex h-7 items-center gap-0.5 overflow-hidden px-1.5 text-2xs">
        <fieldset aria-label="显示范围" className="flex items-center">
          {TIMEFRAMES.map(({ id, label }) => (
            <Button
              key={id}
              variant="ghost"
              size="mini"
              className={cn(
                'text-muted-foreground',
                LESS_WANTED.has(id) && 'hidden @min-[22rem]:inline-flex',
              )}
              onClick={() => widget.showTimeframe(id)}
            >
              {label}
            </Button>
          ))}
        </fieldset>
        <Clock widget={widget} datafeed={datafeed} timezone={zone.timezone} />
        <Choice label="时区" items={TIMEZONES} value={zone.timezone} onChange={zone.onTimezoneChange} />
        <Button
          variant="ghost"
          size="mini"
          aria-label={autoScaleTitle}
          title={autoScaleTitle}
          disabled={isAutoScaled}
          onClick={onAutoScale}
        >
          {isAutoScaled ? <LockIcon /> : <LockOpenIcon />}
          <span className="hidden @min-[34rem]:inline">自动缩放</span>
        </Button>
      </div>
    </div>
  );
}

/** The exchange's time, and in a session what is left of the running period. */
function Clock({ widget: { series }, datafeed, timezone }: Pick<Props, 'widget' | 'datafeed' | 'timezone'>) {
  const shown = useSyncExternalStore(series.subscribe, series.getSnapshot);
  const now = useSyncExternalStore(everySecond, () => Math.floor(Date.now() / SECOND_MS)) * SECOND_MS;
  const hours = datafeed.hoursOf(shown);
  const session = hours?.sessionAt(now);
  const isOpen = session ? now < session.end : false;
  return (
    <span className="ml-auto hidden items-center gap-2 text-muted-foreground tabular-nums @min-[28rem]:flex">
      {shown.ticker !== '' && !datafeed.market.hasSource(shown.ticker) && (
        <span className="text-warning">无实时行情，请登录交易账号</span>
      )}
      {/* Without its hours nobody knows whether the market is open. */}
      {hours && <span>{isOpen ? '交易中' : '休市'}</span>}
      {session && isOpen && shown.freq !== '1D' && (
        <span title="距本根K线收线">{remaining(now, session, periodMs(shown.freq))}</span>
      )}
      <span>{new Date(now).toLocaleTimeString('zh-CN', { timeZone: timezone, hour12: false })}</span>
    </span>
  );
}

function remaining(now: number, { start, end }: { start: number; end: number }, period: number): string {
  const barEnd = Math.min(end, start + (Math.floor((now - start) / period) + 1) * period);
  const left = barEnd - now;
  const seconds = String(Math.floor((left % MINUTE_MS) / SECOND_MS)).padStart(2, '0');
  return `${Math.floor(left / MINUTE_MS)}:${seconds}`;
}
