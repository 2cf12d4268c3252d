import { XIcon } from 'lucide-react';
import { Button } from '@/ui/Button';
import { useProductProfiles } from '../../products/product-runtime';

interface Props {
  /** See `usePinnedProduct`. */
  productUnd: string;
  onUnpin: () => void;
}

/** Says why a page shows one product alone, and ends it. */
export function PinnedProduct({ productUnd, onUnpin }: Props) {
  const profile = useProductProfiles().find((known) => known.productUnd === productUnd);
  return (
    <Button variant="secondary" size="xs" aria-label="显示全部品种" onClick={onUnpin}>
      仅看 {profile?.productAlias || productUnd}
      <XIcon />
    </Button>
  );
}
