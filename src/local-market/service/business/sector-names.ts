import type { Product } from '../../market/catalogue/products';

/** The sector under which research lists a product: bonds stand with the indexes. */
export const sectorNameOf = ({ group }: Product): string => (group === '国债' ? '股指·国债' : group);
