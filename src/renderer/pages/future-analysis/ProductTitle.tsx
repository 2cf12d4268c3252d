import type { ProductProfile } from '@/shared-core/products/product-profile';
import { useNavigation } from '../../ground/navigation/navigation';
import { DesktopSymbolSelector } from '../../shared/search/selector/DesktopSymbolSelector';
import { useSymbolFilterData } from '../../shared/watchlist/use-symbol-filter-data';
import page from './future-analysis.page';

interface Props {
  profile: ProductProfile;
  /** Only products with options can be followed. */
  frontMonth: string | undefined;
}

/** Names the product, and leads to the page of another one. */
export function ProductTitle({ profile, frontMonth }: Props) {
  const { push } = useNavigation();
  return (
    <DesktopSymbolSelector
      data={useSymbolFilterData()}
      activeProfile={profile}
      currentExpiration={frontMonth}
      onSelect={({ productUnd }) => push(`${page.path}/${encodeURIComponent(productUnd)}`)}
    />
  );
}
