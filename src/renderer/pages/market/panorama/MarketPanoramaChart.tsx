import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { useEcharts } from '@/components/charts/use-echarts';
import { useNavigation } from '../../../ground/navigation/navigation';
import { NoPoints } from '../../../shared/market-parts/quadrant/NoPoints';
import type { QuadrantDomain } from '../../../shared/market-parts/quadrant/quadrant-domain';
import { describePanorama } from './chart-description';
import { MarketBubbleHoverTip } from './MarketBubbleHoverTip';
import type { PanoramaPoint } from './points';

/** Time for the pointer to get from a bubble into its tip. */
const CLOSE_DELAY = 300;

interface BubbleEvent {
  data?: { id?: string };
  event?: { offsetX: number; offsetY: number };
}

interface Props {
  points: readonly PanoramaPoint[];
  domain: QuadrantDomain;
}

export function MarketPanoramaChart({ points, domain }: Props) {
  const { push } = useNavigation();
  const element = useRef<HTMLDivElement>(null);
  const chart = useEcharts(element);
  /** By their ids: the figures go on while the tip is open. */
  const [hover, setHover] = useState<{ id: string; x: number; y: number } | null>(null);
  const [selected, setSelected] = useState<string | null>(null);
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isBubbleClick = useRef(false);

  const byId = useMemo(() => new Map(points.map((point) => [point.id, point])), [points]);
  // What is filtered out takes its tip along, and doesn't bring it back.
  if (selected !== null && !byId.has(selected)) setSelected(null);
  if (hover && !byId.has(hover.id)) setHover(null);
  const hovered = hover && byId.get(hover.id);
  useEffect(() => {
    chart.renderEcharts(describePanorama(points, domain, selected));
  }, [chart, points, domain, selected]);

  const hold = () => clearTimeout(closing.current);
  const release = () => {
    hold();
    if (selected === null) closing.current = setTimeout(() => setHover(null), CLOSE_DELAY);
  };
  const open = ({ data, event }: BubbleEvent) => {
    hold();
    if (data?.id && event) setHover({ id: data.id, x: event.offsetX, y: event.offsetY });
  };
  const click = (bubble: BubbleEvent) => {
    const point = byId.get(bubble.data?.id ?? '');
    if (!point) return;
    isBubbleClick.current = true;
    hold();
    if (point.chartHref) return push(point.chartHref);
    setSelected(point.id === selected ? null : point.id);
    if (point.id === selected) setHover(null);
    else open(bubble);
  };
  const onOver = useEffectEvent(open);
  const onOut = useEffectEvent(release);
  const onClick = useEffectEvent(click);
  useEffect(() => {
    const stops = [
      chart.on('mouseover', (bubble: BubbleEvent) => onOver(bubble)),
      chart.on('mouseout', () => onOut()),
      chart.on('click', (bubble: BubbleEvent) => onClick(bubble)),
    ];
    return () => {
      clearTimeout(closing.current);
      for (const stop of stops) stop();
    };
  }, [chart]);

  /** The click of a bubble arrives here, too. */
  const clearUnlessBubble = () => {
    if (!isBubbleClick.current) {
      setSelected(null);
      setHover(null);
    }
    isBubbleClick.current = false;
  };
  return (
    <div className="relative size-full">
      {/* biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: the table has the same for the keyboard */}
      <div ref={element} onClick={clearUnlessBubble} className="absolute inset-0" />
      {points.length === 0 && <NoPoints text="当前筛选无可绘品种" />}
      {hover && hovered && (
        <MarketBubbleHoverTip
          key={hover.id}
          point={hovered}
          anchor={hover}
          host={{ width: element.current?.clientWidth ?? 0, height: element.current?.clientHeight ?? 0 }}
          onOpenChart={() => hovered.chartHref && push(hovered.chartHref)}
          onHold={hold}
          onRelease={release}
        />
      )}
    </div>
  );
}
