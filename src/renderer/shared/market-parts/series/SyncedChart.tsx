import { connect, type EChartsCoreOption, type EChartsType } from 'echarts/core';
import { useEffect, useRef } from 'react';
import { useEcharts } from '@/components/charts/use-echarts';

interface Props {
  options: EChartsCoreOption;
  /** Charts of one group follow each other's pointer. */
  syncGroupId?: string;
}

/** A chart that fills what its column leaves it. */
export function SyncedChart({ options, syncGroupId }: Props) {
  const element = useRef<HTMLDivElement>(null);
  const chart = useEcharts(element);
  useEffect(() => chart.renderEcharts(options, false, true), [chart, options]);
  useEffect(() => {
    if (syncGroupId === undefined) return;
    const join = () => {
      const drawn: EChartsType | undefined = chart.getInstance();
      if (!drawn || drawn.group === syncGroupId) return;
      drawn.group = syncGroupId;
      connect(syncGroupId);
    };
    join();
    // The kit may make its chart anew at any time.
    return chart.on('finished', join);
  }, [chart, syncGroupId]);
  return <div ref={element} className="min-h-0 flex-1" />;
}
