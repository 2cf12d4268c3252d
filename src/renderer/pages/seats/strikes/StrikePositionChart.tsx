import { useEffect, useRef } from 'react';
import { useEcharts } from '@/components/charts/use-echarts';
import { StrikeExpiryLegend } from './StrikeExpiryLegend';
import { createStrikeChart } from './strike-chart';
import type { StrikePositionModel } from './strike-model';

/** The lots of every strike, long ones upwards and short ones downwards. */
export function StrikePositionChart({ model }: { model: StrikePositionModel }) {
  const plot = useRef<HTMLDivElement>(null);
  const { renderEcharts } = useEcharts(plot);
  // Months may have gone: nothing of the last chart stays.
  useEffect(() => renderEcharts(createStrikeChart(model), false, true), [renderEcharts, model]);
  return (
    <div className="flex min-h-0 flex-1">
      <StrikeExpiryLegend expiries={model.expiries} />
      <div ref={plot} className="min-w-0 flex-1" />
    </div>
  );
}
