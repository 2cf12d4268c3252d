import { memo, useId, useRef } from 'react';
import { ChartAxes } from './ChartAxes';
import { ChartCurvesLayer } from './ChartCurvesLayer';
import { ChartDefs } from './ChartDefs';
import { ChartSurface } from './ChartSurface';
import { ChartLegend } from './ChartTexts';
import { getGreekColor } from './chart-curves';
import type { ChartBox, ChartFrame } from './chart-frame';
import { buildStrategyChart, type StrategyChartView } from './chart-model';
import { CHART_COLORS } from './chart-theme';
import { FixedSvgText } from './FixedSvg';
import { useChartBox } from './use-chart-box';

type StrategyChartProps = StrategyChartView & {
  /** The size that the chart is laid out for; it is stretched to that of its parent. */
  containerWidth: number;
  containerHeight: number;
  /** A strategy stays the same object while its legs and its market change: another number draws it anew. */
  revision?: number;
};

/** What a strategy is worth at any price of its underlying, at one moment and at expiry. */
export const StrategyChart = memo(function StrategyChart({
  containerWidth,
  containerHeight,
  revision: _,
  ...view
}: StrategyChartProps) {
  const element = useRef<HTMLDivElement>(null);
  const chartId = useId().replace(/[^\w-]/g, '');
  const box = useChartBox(element, containerWidth, containerHeight);
  const model = buildStrategyChart(view, box);
  const paint = { chartId, model, greekColor: getGreekColor(view.outputType) };
  return (
    <ChartSurface element={element} model={model} box={box} live={!view.small}>
      <ChartDefs {...paint} />
      {!view.small && <ChartAxes frame={model.frame} box={box} named={model.header !== undefined} />}
      <ChartCurvesLayer {...paint} />
      {!model.isKnown && <NoValues frame={model.frame} box={box} />}
      {model.header && <ChartLegend header={model.header} box={box} />}
    </ChartSurface>
  );
});

/** Beside the line of the present price, which stands in the middle. */
const NoValues = ({ frame, box }: { frame: ChartFrame; box: ChartBox }) => (
  <FixedSvgText
    box={box}
    x={frame.left + frame.width / 4}
    y={frame.top + frame.height / 3}
    textAnchor="middle"
    fill={CHART_COLORS.muted}
  >
    --
  </FixedSvgText>
);
