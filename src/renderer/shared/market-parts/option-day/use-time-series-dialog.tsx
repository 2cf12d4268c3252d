import { lazy, Suspense, useState } from 'react';
import type { OptionSeriesRef } from '../smile-card/open-interest-click';

const TimeSeriesDialog = lazy(async () => ({
  default: (await import('./TimeSeriesDialog')).TimeSeriesDialog,
}));

/** For views in which an option can be picked: `open` shows its day, and `dialog` has to be drawn. */
export function useTimeSeriesDialog() {
  const [option, open] = useState<OptionSeriesRef | null>(null);
  const dialog = option && (
    <Suspense>
      <TimeSeriesDialog option={option} onClose={() => open(null)} />
    </Suspense>
  );
  return { open, dialog };
}
