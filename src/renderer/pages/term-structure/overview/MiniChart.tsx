import type { EChartsCoreOption } from 'echarts/core';
import { useEffect, useMemo, useRef } from 'react';
import { NEAR_VIEW } from '@/components/charts/near-view-task';
import { placeTipInWindow } from '@/components/charts/tip-in-window';
import { useEcharts } from '@/components/charts/use-echarts';

interface Props {
  option: EChartsCoreOption & { readonly tooltip: object };
}

/** A chart among many: it is drawn once it comes near the view. */
export function MiniChart({ option }: Props) {
  const element = useRef<HTMLDivElement>(null);
  const chart = useEcharts(element, { observeWindowResize: false, drawWithin: NEAR_VIEW });
  const position = useMemo(() => placeTipInWindow(() => element.current), []);
  useEffect(() => {
    chart.renderEcharts({ ...option, tooltip: { ...option.tooltip, position } }, false, true);
  }, [chart, option, position]);
  return <div ref={element} className="h-30" />;
}
