import { useFilterData } from '../../../shared/market-parts/filters/use-filter-data';

/** A sector as the tabs call it. */
export function useSectorName(): (sector: string) => string {
  const { options } = useFilterData({ type: 'sector' });
  return (sector) => options.find(({ value }) => value === sector)?.label ?? sector;
}
