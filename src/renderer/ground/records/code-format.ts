import { parseCompositeCode } from '@/shared-core/instruments/composite-code';
import { formatYYYYMM, toChartYYMM } from '@/shared-core/instruments/expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';

/** What a page's route names after its path: a product and a month (IF2508), or a product alone (IF). */
export const CodeFormat = { STANDARD: 'STANDARD', PRODUCT_ONLY: 'PRODUCT_ONLY' } as const;
export type CodeFormat = keyof typeof CodeFormat;

export const ValidationResultType = {
  VALID: 'VALID',
  INVALID_FORMAT: 'INVALID_FORMAT',
  PRODUCT_NOT_FOUND: 'PRODUCT_NOT_FOUND',
  INVALID_EXPIRATION: 'INVALID_EXPIRATION',
  NO_EXPIRATION: 'NO_EXPIRATION',
} as const;
export type ValidationResultType = keyof typeof ValidationResultType;

export interface ValidationResult {
  type: ValidationResultType;
  title: string;
  description: string;
}

interface RouteCodeParts {
  format: CodeFormat;
  productUnd: string | null | undefined;
  expiration: string | null | undefined;
  fallbackExpiration?: string | null | undefined;
}

/** The last part of a page's route for a product, or null when something that it needs is missing. */
export function buildProductRouteCode({
  format,
  productUnd,
  expiration,
  fallbackExpiration,
}: RouteCodeParts): string | null {
  if (!productUnd) return null;
  if (format === 'PRODUCT_ONLY') return productUnd;
  // One form for each month, or the watchlist would not know its entry by the route.
  const month = toChartYYMM(expiration || fallbackExpiration);
  return month ? productUnd + month : null;
}

export function parseRouteCode(code: string | undefined, format: CodeFormat) {
  if (!code) return { productCode: '', expiration: '' };
  if (format === 'PRODUCT_ONLY') return { productCode: code.toUpperCase(), expiration: '' };
  const { productCode = '', expiration } = parseCompositeCode(code);
  // Zhengzhou writes SR609.
  return { productCode, expiration: formatYYYYMM(expiration) };
}

const FORMAT_HINTS: Record<CodeFormat, string> = {
  STANDARD: '正确格式：品种代码 + 到期月份，如 "IF2508"',
  PRODUCT_ONLY: '正确格式：品种代码，如 "IF"',
};

interface CodeToCheck {
  code: string | undefined;
  productCode: string;
  expiration: string;
  activeProfile: Pick<ProductProfile, 'productUnd' | 'availableExpirations'> | undefined;
  format: CodeFormat;
}

/** Says whether a page can show the route's code, and if not, what is wrong with it. */
export function getCodeValidationResult({
  code,
  productCode,
  expiration,
  activeProfile,
  format,
}: CodeToCheck): ValidationResult {
  const hint = FORMAT_HINTS[format];
  if (!code) return { type: 'INVALID_FORMAT', title: '请输入合约代码', description: '合约代码不能为空' };
  if (!productCode) return { type: 'INVALID_FORMAT', title: '合约代码格式错误', description: hint };
  if (!activeProfile) {
    return { type: 'PRODUCT_NOT_FOUND', title: `品种"${productCode}"不存在`, description: hint };
  }
  const { productUnd, availableExpirations } = activeProfile;
  if (format === 'STANDARD' && !expiration) {
    return {
      type: 'NO_EXPIRATION',
      title: `${productUnd}缺少到期月份`,
      description: `请在品种代码后添加4位到期月份，如"${productUnd}2508"`,
    };
  }
  const months = availableExpirations.map(({ exp }) => String(exp));
  if (format === 'STANDARD' && !months.includes(expiration)) {
    return {
      type: 'INVALID_EXPIRATION',
      title: `${productUnd}的${expiration}月份没有数据`,
      description: `当前"${productUnd}"可用月份:  ${months.join(', ')}`,
    };
  }
  return { type: 'VALID', title: `${code}可正常使用`, description: `品种${code}可正常使用` };
}
