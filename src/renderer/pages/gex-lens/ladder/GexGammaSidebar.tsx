import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import { useThemeName } from '@/ui/theme-name';
import type { GexChartOverlay } from '../structure/live-structure';
import { GammaStrikeTipCard } from './GammaStrikeTipCard';
import { GammaLadder } from './gamma-ladder';
import type { LadderStrike, OptionRight } from './ladder-scene';

interface Props {
  chart: CanvasChart | null;
  overlay: GexChartOverlay;
  width: number;
  onStrikeSelect: (strike: number, right: OptionRight) => void;
}

/** The month's calls and puts beside the chart, strike by strike. Another month needs another panel. */
export function GexGammaSidebar({ chart, overlay, width, onStrikeSelect }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const [ladder, setLadder] = useState<GammaLadder | null>(null);
  const [hovered, setHovered] = useState<LadderStrike>();
  const select = useEffectEvent(onStrikeSelect);
  useEffect(() => {
    if (!chart || !canvas.current) return;
    const opened = new GammaLadder(canvas.current, chart, {
      onHover: setHovered,
      onSelect: (strike, right) => select(strike, right),
    });
    setLadder(opened);
    return () => {
      opened.dispose();
      setLadder(null);
      setHovered(undefined);
    };
  }, [chart]);
  useEffect(() => ladder?.setOverlay(overlay), [ladder, overlay]);
  const theme = useThemeName();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the colours are read from the document
  useEffect(() => ladder?.repaint(), [ladder, theme]);
  return (
    <div className="relative h-full shrink-0" style={{ width }}>
      <canvas ref={canvas} className="absolute top-0 left-0" />
      {hovered && <GammaStrikeTipCard strike={hovered} levels={overlay} />}
    </div>
  );
}
