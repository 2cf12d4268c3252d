import type { ReactNode } from 'react';
import { GaugeChart } from '@/components/charts/GaugeChart';
import { ActionTip } from '@/components/values/ActionTip';
import { cn } from '@/ui/cn';
import type { GaugeBand } from './percentile-band';

const TONES = {
  low: 'bg-down-soft text-down',
  middle: 'bg-secondary text-muted-foreground',
  high: 'bg-up-soft text-up',
} as const;

interface Props {
  label: string;
  tip: ReactNode;
  value: number | null;
  band?: GaugeBand;
}

/** A mean percentile and what it says. */
export function PercentileGaugePanel({ label, tip, value, band }: Props) {
  return (
    <div className="pointer-events-auto flex flex-1 flex-col items-center justify-center gap-0.5 rounded-md bg-muted/60 py-1">
      <ActionTip
        trigger={label}
        content={tip}
        triggerClassName="text-2xs text-muted-foreground"
        side="bottom"
        showIcon={false}
      />
      <span className="flex items-center gap-2">
        <GaugeChart value={value ?? Number.NaN} width={112} height={36} valueColor={band?.valueColor} />
        {band && <span className={cn('rounded-full px-1.5 text-2xs', TONES[band.tone])}>{band.label}</span>}
      </span>
    </div>
  );
}
