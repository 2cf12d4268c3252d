import { useMemo, useState } from 'react';
import type { DevlensDetector, DevlensEpisode } from '@/http/deviations/deviations-contract';
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { type DisplayState, episodeLabel, episodeStatusClassName } from '../model/event-state';
import { bjTime, detectorNameOf, money, type SymbolNames, seriesLabel } from '../model/event-texts';
import { type Blip, placeBlips, RADAR_SIZE } from '../model/radar-blips';
import './radar.css';

const RINGS = [35, 65, 95];
const CENTRE = RADAR_SIZE / 2;
const BLIP_FILL = {
  net: 'fill-down',
  gross: 'fill-warning',
  past: 'fill-muted-foreground opacity-65',
} as const;

/** Its form tells the kind of check. */
function Mark({ blip: { episode, x, y }, ...props }: { blip: Blip; className: string }) {
  if (episode.detector === 'butterfly_convexity') {
    return <path {...props} d={`M${x} ${y - 4}L${x + 4} ${y + 3}H${x - 4}Z`} />;
  }
  if (episode.detector === 'vertical_spread') {
    return <rect {...props} x={x - 3} y={y - 3} width={6} height={6} />;
  }
  return <circle {...props} cx={x} cy={y} r={3.5} />;
}

interface RadarProps {
  episodes: readonly DevlensEpisode[];
  selected: string | undefined;
  state: DisplayState;
  symbolNames: SymbolNames;
  detectors: readonly DevlensDetector[] | undefined;
  onSelect: (id: string) => void;
}

const TipRow = ({ label, value, className }: { label: string; value: string; className?: string }) => (
  <p className="flex justify-between gap-3">
    <span className="text-muted-foreground">{label}</span>
    <span className={className}>{value}</span>
  </p>
);

function BlipTip({
  blip,
  ...props
}: { blip: Blip } & Omit<RadarProps, 'episodes' | 'selected' | 'onSelect'>) {
  const { episode } = blip;
  const { state } = props;
  return (
    <div className="grid w-56 gap-0.5">
      <p className="font-semibold">{seriesLabel(episode, props.symbolNames)}</p>
      <TipRow label="结构" value={detectorNameOf(props.detectors, episode.detector)} />
      <TipRow
        label="扣已计手续费后偏差"
        value={`${money(episode.net_cny)} /组`}
        className={episode.tier === 'gross' ? 'text-warning' : 'text-down'}
      />
      <TipRow
        label="状态"
        value={episodeLabel(episode, state)}
        className={episodeStatusClassName(episode, state)}
      />
      <p className="text-muted-foreground">末次观察 {bjTime(episode.last_seen_ms)}；非实际利润。</p>
    </div>
  );
}

/** All events around a centre: the nearer, the larger what can still be seen of a deviation. */
export function Radar({ episodes, selected, onSelect, ...context }: RadarProps) {
  const { state } = context;
  const blips = useMemo(() => placeBlips(episodes, state), [episodes, state]);
  const [hovered, setHovered] = useState<string>();

  return (
    <div className="relative mx-auto aspect-square w-full max-w-[455px] overflow-clip">
      {state === 'live' && <span aria-hidden="true" className="radar-sweep" />}
      <svg
        role="img"
        aria-label="定价偏差事件雷达，位置仅作示意"
        viewBox={`0 0 ${RADAR_SIZE} ${RADAR_SIZE}`}
        className="relative size-full"
      >
        <g className="fill-none stroke-border">
          {RINGS.map((radius) => (
            <circle key={radius} cx={CENTRE} cy={CENTRE} r={radius} />
          ))}
          <path d="M120 20V220M20 120H220" />
        </g>
        {blips.map((blip) => {
          const { episode, x, y, tone } = blip;
          const { id } = episode;
          return (
            <g key={id}>
              {id === selected && (
                <g className="pointer-events-none fill-none stroke-pro-gamma">
                  <circle className="radar-halo" cx={x} cy={y} r={10} strokeWidth={1.6} opacity={0.65} />
                  <circle cx={x} cy={y} r={7} />
                </g>
              )}
              <Tooltip delayDuration={0} onOpenChange={(open) => setHovered(open ? id : undefined)}>
                <TooltipTrigger asChild>
                  {/* biome-ignore lint/a11y/useSemanticElements: a part of a drawing cannot be an HTML button. */}
                  <g
                    role="button"
                    tabIndex={-1}
                    aria-label={seriesLabel(episode, context.symbolNames)}
                    onClick={() => onSelect(id)}
                    onKeyDown={({ key }) => key === 'Enter' && onSelect(id)}
                    className="outline-none"
                  >
                    {id === hovered && id !== selected && (
                      <circle
                        className="pointer-events-none fill-none stroke-foreground/45"
                        cx={x}
                        cy={y}
                        r={9}
                        strokeWidth={1.2}
                      />
                    )}
                    <Mark blip={blip} className={cn('cursor-pointer', BLIP_FILL[tone])} />
                  </g>
                </TooltipTrigger>
                <TooltipContent sideOffset={8}>
                  <BlipTip blip={blip} {...context} />
                </TooltipContent>
              </Tooltip>
            </g>
          );
        })}
        <circle className="fill-pro-gamma" cx={CENTRE} cy={CENTRE} r={3} />
      </svg>
    </div>
  );
}
