import { useEffect, useEffectEvent } from 'react';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import type { SortDirection } from '../../../shared/option-chain-parts/table/OptionChainHeader';

const readSortDirection = (value: unknown): SortDirection => (value === 'desc' ? 'desc' : 'asc');

/**
 * The order of the strikes, which the widget keeps, and the month. A linked widget gets its month from the link: were
 * it to write it too, two terminals of one user on different months would answer each other for ever.
 */
export function useChainConfig(
  { config, onConfigChange, instrumentLink }: WidgetBodyProps,
  activeExpiration: string,
) {
  const sortDirection = readSortDirection(config.sortDirection);
  const keepMonth = useEffectEvent(() => {
    if (config.expiration === activeExpiration) return;
    onConfigChange({ ...config, expiration: activeExpiration, sortDirection });
  });
  const isOwnMonth = !instrumentLink.enabled && activeExpiration !== '';
  // biome-ignore lint/correctness/useExhaustiveDependencies: another month is written once
  useEffect(() => {
    if (isOwnMonth) keepMonth();
  }, [isOwnMonth, activeExpiration]);
  const toggleSort = () =>
    onConfigChange({ ...config, sortDirection: sortDirection === 'asc' ? 'desc' : 'asc' });
  return { sortDirection, toggleSort };
}
