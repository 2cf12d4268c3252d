/*
 * Connects the canvas of bubbles with React. The current frame, the filter and the mode give the
 * bubbles, which an effect hands to the field; the field then moves and paints them outside of
 * React. Pointer events go the other way: the field finds the bubble at a point, which becomes the
 * tip or the selection.
 */
import { memo, type PointerEvent, useEffect, useMemo, useRef, useState } from 'react';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import { cn } from '@/ui/cn';
import { type Point, pointIn } from '@/ui/page-scale';
import { NoPoints } from '../../../shared/market-parts/quadrant/NoPoints';
import type { QuadrantDomain } from '../../../shared/market-parts/quadrant/quadrant-domain';
import { useOiFilterStore } from '../data/hidden-symbols';
import { type OiSelection, type OiViewMode, selectionId, useOiStore } from '../data/panorama-store';
import { useOiFrame } from '../data/use-panorama';
import { BubbleHoverTip } from './BubbleHoverTip';
import type { Bubble } from './bubbles';
import type { OiDensity } from './density';
import { bubblesOf } from './frame-bubbles';
import { medianMemberIntensity } from './readings';
import { useBubbleField } from './use-bubble-field';
import { useZoom } from './use-zoom';

interface Props {
  mode: OiViewMode;
  domain: QuadrantDomain | null;
  onSelect: (entity: OiSelection | null) => void;
  cfg: OiDensity;
}

/**
 * One shared array, so that frames passing with nothing to draw do not count as new bubbles and
 * restart the field.
 */
const NO_BUBBLES: readonly Bubble[] = [];

/** Follows the replay by itself: what stands around it is not rendered for it. */
export const QuadrantChart = memo(function QuadrantChart({ mode, domain, onSelect, cfg }: Props) {
  const host = useRef<HTMLDivElement>(null);
  const field = useBubbleField(host, cfg);
  useZoom(host, field, cfg.roam);
  const { bundle, activeFrame } = useOiFrame();
  const hidden = useOiFilterStore((state) => state['close-symbol']);
  const selected = useOiStore((state) => state.selected);
  const isCalm = usePrefersReducedMotion();
  /** By its id: the figures go on while the tip is open. */
  const [hover, setHover] = useState<(Point & { id: string }) | null>(null);

  // Hovering is not among the dependencies: a new array would set the bubbles off on another
  // glide.
  const bubbles = useMemo(
    () =>
      bundle && activeFrame && domain
        ? bubblesOf(bundle, activeFrame, { mode, hidden, domain, cfg })
        : NO_BUBBLES,
    [bundle, activeFrame, mode, hidden, domain, cfg],
  );
  // A selection of the other kind marks nothing: with a product selected, the sector view gets
  // null.
  const selectedId = selected?.kind === mode ? selectionId(selected) : null;
  // A change of selection comes through here as well; the bubbles then go on from where they are
  // at that moment.
  useEffect(() => field.current?.show(bubbles, selectedId, isCalm), [field, bubbles, selectedId, isCalm]);

  // Tests against the places as they are now, also in the middle of a glide.
  const bubbleUnder = (event: PointerEvent | React.MouseEvent) =>
    host.current ? field.current?.bubbleAt(pointIn(host.current, event)) : undefined;
  const point = (event: PointerEvent) => {
    // A quiet chart opens its tip by a tap, in `choose`.
    if (cfg.quiet) return;
    const bubble = bubbleUnder(event);
    field.current?.highlight(bubble?.id ?? null);
    // On the same bubble the tip keeps its first anchor instead of trailing the pointer. Over
    // empty ground without a tip both ids are undefined, and nothing is set either.
    if (bubble?.id === hover?.id) return;
    setHover(bubble && host.current ? { id: bubble.id, ...pointIn(host.current, event) } : null);
  };
  const leave = () => {
    if (cfg.quiet) return;
    field.current?.highlight(null);
    setHover(null);
  };
  const choose = (event: React.MouseEvent) => {
    const bubble = bubbleUnder(event);
    // A click beside the bubbles clears the selection.
    if (!bubble) onSelect(null);
    else onSelect(mode === 'symbol' ? { kind: mode, symbol: bubble.id } : { kind: mode, name: bubble.id });
    // Fingers don't hover: the tip stays at the top until the next tap.
    const { clientWidth, clientHeight } = event.currentTarget;
    // In the middle, a tenth of the height down but at most 28 pixels: 200 high gives 20, 400 high
    // gives 28.
    const top = { x: clientWidth / 2, y: Math.min(28, clientHeight / 10) };
    if (cfg.quiet) setHover(bubble ? { id: bubble.id, ...top } : null);
  };
  // Undefined once the bubble is filtered out or missing from the frame. The tip then goes, but
  // the id is kept, and the tip returns with the bubble.
  const hovered = hover && bubbles.find(({ id }) => id === hover.id);
  return (
    <div className="relative size-full">
      {/* biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: the table has the same for the keyboard */}
      <div
        ref={host}
        onPointerMove={point}
        onPointerLeave={leave}
        onClick={choose}
        className={cn(
          'absolute inset-0 overflow-hidden',
          hovered && 'cursor-pointer',
          cfg.roam && 'touch-none',
        )}
      />
      {domain && bubbles.length === 0 && <NoPoints text="当前时段无可绘品种" />}
      {hover && hovered && (
        <BubbleHoverTip
          variant={mode}
          bubble={hovered}
          intensity={medianMemberIntensity(bubbles)}
          anchor={hover}
          host={{ width: host.current?.clientWidth ?? 0, height: host.current?.clientHeight ?? 0 }}
        />
      )}
    </div>
  );
});
