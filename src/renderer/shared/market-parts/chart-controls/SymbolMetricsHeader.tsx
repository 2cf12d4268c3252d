import type { ComponentProps } from 'react';
import { OptionMetricsPanel } from '../option-metrics/OptionMetricsPanel';
import type { OptionMetrics } from '../option-metrics/option-metrics';
import { SymbolHeader } from '../symbol-header/SymbolHeader';

type Props = ComponentProps<typeof SymbolHeader> & { metrics: OptionMetrics };

/** A product's price with what its options say about it, smaller or not at all where there is less room. */
export const SymbolMetricsHeader = ({ metrics, ...header }: Props) => (
  <div className="@container flex min-h-14 shrink-0 items-center gap-4 border-b px-3 py-1.5">
    <SymbolHeader {...header} />
    <OptionMetricsPanel metrics={metrics} className="@max-[54rem]:hidden" />
    <OptionMetricsPanel metrics={metrics} size="sm" className="@max-[40rem]:hidden @min-[54rem]:hidden" />
  </div>
);
