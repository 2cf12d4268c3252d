import { type RefObject, useEffect, useState } from 'react';
import { useThemeName } from '@/ui/theme-name';
import { type ChartHostOptions, createChartHost } from './chart-host';

export type Chart = Omit<ReturnType<typeof createChartHost>, 'start' | 'setTheme'>;

type UseEchartsOptions = Partial<Omit<ChartHostOptions, 'getElement' | 'themeName'>>;

/**
 * The chart on an element, as long as the calling component lives. Colours in its options are written as style
 * variables, `var(--zent-red)`, and follow the theme.
 */
export function useEcharts(
  element: RefObject<HTMLElement | null>,
  { observeResize = true, observeWindowResize = true, drawWithin }: UseEchartsOptions = {},
): Chart {
  const themeName = useThemeName();
  const [host] = useState(() =>
    createChartHost({
      getElement: () => element.current,
      themeName,
      observeResize,
      observeWindowResize,
      drawWithin,
    }),
  );
  useEffect(() => host.start(), [host]);
  useEffect(() => host.setTheme(themeName), [host, themeName]);
  return host as Chart;
}
