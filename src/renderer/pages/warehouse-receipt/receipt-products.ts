import { compareProductsByProfile, compareText } from '@/shared-core/products/product-order';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import {
  extractWarehouseReceiptAvailableYears,
  type WarehouseReceiptRecord,
} from '../../shared/market-parts/warehouse-receipt/receipt-record';

type Profiles = ReadonlyMap<string, ProductProfile>;
type ReceiptEntry = readonly [productUnd: string, record: WarehouseReceiptRecord];

/** The products that have receipts to draw, in the order of all product lists, and the years of any of them. */
export function buildWarehouseReceiptRenderableData(
  data: Readonly<Record<string, WarehouseReceiptRecord>>,
  profiles: Profiles = new Map(),
): { orderedYears: number[]; renderableEntries: ReceiptEntry[] } {
  const years = new Set<number>();
  const renderableEntries = Object.entries(data).filter(([, record]) => {
    const available = record.dataCategory ? extractWarehouseReceiptAvailableYears(record) : [];
    for (const year of available) years.add(year);
    return available.length > 0;
  });
  renderableEntries.sort(([one], [other]) =>
    profiles.size === 0 ? compareText(one, other) : compareProductsByProfile(profiles, one, other),
  );
  return { orderedYears: [...years].sort((one, other) => other - one), renderableEntries };
}
