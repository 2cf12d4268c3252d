import { useEffect } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { useNavigation } from '../../ground/navigation/navigation';
import { buildProductRouteCode } from '../../ground/records/code-format';
import { useProductRuntime } from '../products/product-runtime';
import { nextMonthCode } from './next-month';

interface Props {
  /** Of the page. */
  path: string;
  /** Shown meanwhile. */
  text: string;
}

/** A page without a month in its address goes on to the one that the pages share. */
export function OpenSelectedMonth({ path, text }: Props) {
  const { productUnd, expiration } = useProductRuntime();
  const { replace } = useNavigation();
  useEffect(() => {
    const fallbackExpiration = nextMonthCode(Date.now());
    const code = buildProductRouteCode({ format: 'STANDARD', productUnd, expiration, fallbackExpiration });
    if (code) replace(`${path}/${encodeURIComponent(code)}`);
  }, [path, productUnd, expiration, replace]);
  return <Loading text={text} />;
}
