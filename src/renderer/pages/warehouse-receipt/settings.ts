import { createOverviewSettings } from '../../shared/market-parts/overview/overview-settings';
import { getDefaultActiveWarehouseReceiptYears } from '../../shared/market-parts/warehouse-receipt/receipt-years';

export interface YearSettings {
  /** Laid over one another; the latest ones until the user has chosen. */
  selectedYears: readonly number[] | null;
  setSelectedYears: (years: readonly number[]) => void;
}

/** Earlier versions have kept the latest years of their time as if they had been chosen. */
export function dropFormerDefault(stored: unknown): Partial<YearSettings> {
  const settings = stored as Partial<YearSettings>;
  const years = settings.selectedYears ?? [];
  const isDefault = String(years) === String(getDefaultActiveWarehouseReceiptYears(years[0]));
  return isDefault ? { ...settings, selectedYears: null } : settings;
}

export const useFutureWarehouseReceiptSettings = createOverviewSettings<YearSettings>(
  'quorvane-tarvik-future-warehouse-receipt-settings',
  (set) => ({
    selectedYears: null,
    setSelectedYears: (selectedYears) => set({ selectedYears }),
  }),
  { version: 1, migrate: dropFormerDefault },
);
