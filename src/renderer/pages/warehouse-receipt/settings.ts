import { createOverviewSettings } from '../../shared/market-parts/overview/overview-settings';
import { getDefaultActiveWarehouseReceiptYears } from '../../shared/market-parts/warehouse-receipt/receipt-years';

export interface YearSettings {
  /** Laid over one another. */
  selectedYears: readonly number[];
  setSelectedYears: (years: readonly number[]) => void;
}

export const useFutureWarehouseReceiptSettings = createOverviewSettings<YearSettings>(
  'quorvane-tarvik-future-warehouse-receipt-settings',
  (set) => ({
    selectedYears: getDefaultActiveWarehouseReceiptYears(),
    setSelectedYears: (selectedYears) => set({ selectedYears }),
  }),
);
