import { type RefObject, useEffect, useState } from 'react';
import { useThemeName } from '@/ui/theme-name';
import { createChartHost } from './chart-host';

export type Chart = Omit<ReturnType<typeof createChartHost>, 'start' | 'setTheme'>;

type UseEchartsOptions = { observeResize?: boolean; observeWindowResize?: boolean };

/**
 * The chart on an element, as long as the calling component lives. Colours in its options are written as style
 * variables, `var(--zent-red)`, and follow the theme.
 */
export function useEcharts(
  element: RefObject<HTMLElement | null>,
  { observeResize = true, observeWindowResize = true }: UseEchartsOptions = {},
): Chart {
  const themeName = useThemeName();
  const [host] = useState(() =>
    createChartHost({ getElement: () => element.current, themeName, observeResize, observeWindowResize }),
  );
  useEffect(() => host.start(), [host]);
  useEffect(() => host.setTheme(themeName), [host, themeName]);
  return host as Chart;
}
