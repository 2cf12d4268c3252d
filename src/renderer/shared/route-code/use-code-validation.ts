import { useEffect, useMemo, useRef } from 'react';
import { findProductProfile } from '@/shared-core/products/product-profile';
import { useNavigation } from '../../ground/navigation/navigation';
import {
  buildProductRouteCode,
  type CodeFormat,
  getCodeValidationResult,
  parseRouteCode,
} from '../../ground/records/code-format';
import { useProductRuntime, useRefreshProductProfiles } from '../products/product-runtime';
import { nextMonthCode } from './next-month';

interface CodeValidationConfig {
  format: CodeFormat;
  /** The page's path, to which the code is appended. */
  basePath: string;
  /** Make the route's product the one that the pages share. */
  syncProductStore?: boolean;
}

/** Turns the code in a page's route into a product and a month, and leads to the page of another one. */
export function useCodeValidation(
  code: string | undefined,
  { format, basePath, syncProductStore = true }: CodeValidationConfig,
) {
  const { push } = useNavigation();
  const runtime = useProductRuntime();
  const retryCatalog = useRefreshProductProfiles();
  const { profiles, select } = runtime;

  const route = useMemo(() => {
    const { productCode, expiration } = parseRouteCode(code, format);
    const activeProfile = findProductProfile(profiles, productCode);
    const validationResult = getCodeValidationResult({
      code,
      productCode,
      expiration,
      activeProfile,
      format,
    });
    return {
      productCode,
      expiration,
      activeProfile,
      validationResult,
      isValidCode: validationResult.type === 'VALID',
    };
  }, [code, format, profiles]);
  const { activeProfile, expiration, isValidCode } = route;

  const copiedCode = useRef<string | undefined>(undefined);
  useEffect(() => {
    // Each route counts once, or it would undo what the user then chooses on the page.
    if (!syncProductStore || !isValidCode || !activeProfile || copiedCode.current === code) return;
    copiedCode.current = code;
    select(activeProfile, format === 'STANDARD' ? expiration : null);
  }, [syncProductStore, isValidCode, activeProfile, code, format, expiration, select]);

  const open = (
    productUnd: string | undefined,
    month: string | null | undefined,
    fallbackExpiration?: string,
  ) => {
    const next = buildProductRouteCode({ format, productUnd, expiration: month, fallbackExpiration });
    if (next) push(`${basePath}/${next}`);
  };

  return {
    ...route,
    currentCode: isValidCode ? code : undefined,
    isProductsReady: runtime.isReady,
    isCatalogLoading: runtime.isLoading,
    isCatalogError: runtime.isCatalogError,
    isCatalogEmpty: runtime.isEmpty,
    retryCatalog,
    redirectToDefault: () => open(runtime.productUnd, runtime.expiration, nextMonthCode(Date.now())),
    updateProductExp(productKey: string, month: string) {
      runtime.selectByKey(productKey, month);
      open(productKey, month);
    },
    updateExpiration(month: string) {
      if (!activeProfile) return;
      runtime.setExpiration(month);
      open(activeProfile.productUnd, month);
    },
    useCurrentMonth() {
      const months = activeProfile?.availableExpirations.map(({ exp }) => exp) ?? [];
      const nearest = months.sort((one, other) => Number(one) - Number(other))[0];
      if (!activeProfile || !nearest) return;
      select(activeProfile, nearest);
      open(activeProfile.productUnd, nearest);
    },
  };
}
