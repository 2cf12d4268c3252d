import { useState } from 'react';
import { resolveLocalStorage } from '../storage/storage-adapter';

const ADVANCED_CHART_RESOLUTION_KEY = 'zent-advanced-chart-resolution';

/** The period that was chosen last on the page, also in an earlier window. */
export function useStoredResolution(): readonly [string | null, (resolution: string) => void] {
  const [resolution, setResolution] = useState(
    () => resolveLocalStorage()?.getItem(ADVANCED_CHART_RESOLUTION_KEY) ?? null,
  );
  const store = (next: string) => {
    setResolution(next);
    try {
      resolveLocalStorage()?.setItem(ADVANCED_CHART_RESOLUTION_KEY, next);
    } catch {
      // A full storage keeps the earlier one; this chart shows the new period all the same.
    }
  };
  return [resolution, store];
}
