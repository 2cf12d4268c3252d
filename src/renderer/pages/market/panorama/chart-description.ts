import { ORIGIN_LINES, plotWithin, quadrantAxes } from '../../../shared/market-parts/quadrant/quadrant-axis';
import type { QuadrantDomain } from '../../../shared/market-parts/quadrant/quadrant-domain';
import { symlog } from '../../../shared/market-parts/quadrant/symmetric-log';
import type { PanoramaPoint } from './points';

export const GUTTER_DESKTOP = { top: 20, right: 28, bottom: 32, left: 44 };
const BUBBLE_RADIUS = 14;
const LABEL_GAP = 4;

function toBubble(point: PanoramaPoint, { xL, yL }: QuadrantDomain, selectedId: string | null) {
  const isDim = selectedId !== null && point.id !== selectedId;
  const color = point.x >= 0 ? 'var(--zent-red)' : 'var(--zent-green)';
  return {
    id: point.id,
    name: point.label,
    value: [symlog(point.x, xL), symlog(point.y, yL)],
    itemStyle: {
      color: isDim ? 'var(--muted-foreground)' : color,
      opacity: isDim ? 0.2 : 1,
      ...(point.nearExpiry && { borderColor: 'var(--zent-notice-warning)', borderWidth: 2 }),
    },
  };
}

/** All products as bubbles, by the changes of their price and of their volatility. */
export function describePanorama(
  points: readonly PanoramaPoint[],
  domain: QuadrantDomain,
  selectedId: string | null,
) {
  return {
    backgroundColor: 'transparent',
    animationDurationUpdate: 400,
    grid: plotWithin(GUTTER_DESKTOP),
    tooltip: { show: false },
    ...quadrantAxes(domain),
    series: [
      {
        type: 'scatter',
        cursor: 'pointer',
        symbolSize: BUBBLE_RADIUS,
        labelLayout: { hideOverlap: true },
        label: {
          show: true,
          position: 'right',
          distance: LABEL_GAP,
          formatter: '{b}',
          fontSize: 10,
          color: 'var(--foreground)',
        },
        emphasis: { scale: 1.15 },
        markLine: ORIGIN_LINES,
        data: points.map((point) => toBubble(point, domain, selectedId)),
      },
    ],
  };
}
