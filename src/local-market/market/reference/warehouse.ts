import { DAY_MS, type Moment, startOfDay, wallClock } from '@/shared-core/clock';
import type { Product } from '../catalogue/products';
import { driftAt, hashOf, type Key, uniformAt } from '../random';

/** Financial products and freight are delivered in cash. */
export function hasWarehouse({ sector, isOverseas }: Product): boolean {
  return !isOverseas && sector.code !== 'EQ' && sector.code !== 'BD' && sector.code !== 'SP';
}

/** Registered lots on a date: they swell and ebb with the seasons, and some years are full, others empty. */
export function warehouseReceiptsOn(seed: Key, product: Product, date: Moment): number {
  if (!hasWarehouse(product)) return 0;
  const hash = hashOf(seed, 'warehouse', product.code);
  const day = startOfDay(date) / DAY_MS;
  const { month, day: dayOfMonth } = wallClock(date);
  const season = Math.sin(2 * Math.PI * ((month - 1 + dayOfMonth / 31) / 12 + uniformAt(hash, 0)));
  const stock = 0.55 * season + 0.7 * driftAt(hash, day, 260) + 0.12 * driftAt(hash + 1, day, 15);
  return Math.round(product.openInterest * 0.02 * Math.exp(stock) + 6 * driftAt(hash + 2, day, 2));
}
