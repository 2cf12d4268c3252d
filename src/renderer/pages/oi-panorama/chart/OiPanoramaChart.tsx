/*
 * Puts the quadrant chart together: a frame with captions, the axes and the bubbles. The axes and
 * the bubbles share one domain and one gutter, which keeps them aligned. A quiet density takes the
 * short captions and goes without the axis layer.
 */
import { useMemo } from 'react';
import { QuadrantFrame } from '../../../shared/market-parts/quadrant/QuadrantFrame';
import { useOiStore } from '../data/panorama-store';
import { useOiBundle } from '../data/use-panorama';
import { selectEntity } from '../select-entity';
import { AxisLayer } from './AxisLayer';
import { OI_DENSITY, type OiDensity } from './density';
import { collectDomain } from './domain';
import { QuadrantChart } from './QuadrantChart';
import { MEMBER_QUADRANTS } from './readings';

function useOiDomain() {
  const frames = useOiBundle()?.frames;
  const mode = useOiStore((state) => state.viewMode);
  // Spans all frames of the day, so the axes stay put during the replay. The memo also keeps the
  // object the same, on which the effect in AxisLayer and the bubbles' memo depend. Without frames
  // it is null, and no axes are drawn.
  return useMemo(() => (frames && frames.length > 0 ? collectDomain(frames, mode) : null), [frames, mode]);
}

export function OiPanoramaChart({ density }: { density: keyof typeof OI_DENSITY }) {
  const domain = useOiDomain();
  const mode = useOiStore((state) => state.viewMode);
  const cfg: OiDensity = OI_DENSITY[density];
  return (
    <QuadrantFrame
      label="价仓四象限：价格与持仓变化"
      background="oi"
      gutter={cfg.gutter}
      quiet={cfg.quiet}
      captions={Object.values(MEMBER_QUADRANTS).map(({ corner, title, shortTitle }) => ({
        corner,
        title: cfg.quiet ? shortTitle : title,
      }))}
      vertical="价格涨跌（%）"
      horizontal="持仓变化（%）"
    >
      {domain && !cfg.quiet && <AxisLayer domain={domain} gutter={cfg.gutter} />}
      <QuadrantChart mode={mode} domain={domain} onSelect={selectEntity} cfg={cfg} />
    </QuadrantFrame>
  );
}
