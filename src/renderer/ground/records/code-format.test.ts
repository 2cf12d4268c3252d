import { describe, expect, it } from 'vitest';
import { shanghaiTime } from '@/shared-core/clock';
import { nextMonthCode } from '../../shared/route-code/next-month';
import { buildProductRouteCode, getCodeValidationResult, parseRouteCode } from './code-format';

const IF = {
  productUnd: 'IF',
  availableExpirations: [
    { exp: '202508', expDate: '20250815' },
    { exp: '202509', expDate: '20250919' },
  ],
};

function validate(code: string | undefined, format: 'STANDARD' | 'PRODUCT_ONLY' = 'STANDARD') {
  const parts = parseRouteCode(code, format);
  return getCodeValidationResult({
    code,
    ...parts,
    activeProfile: parts.productCode === 'IF' ? IF : undefined,
    format,
  });
}

describe('the code of a product page’s route', () => {
  it.each([
    ['if2508', 'STANDARD', 'VALID', 'if2508可正常使用'],
    ['if', 'PRODUCT_ONLY', 'VALID', 'if可正常使用'],
    [undefined, 'STANDARD', 'INVALID_FORMAT', '请输入合约代码'],
    ['2508', 'STANDARD', 'INVALID_FORMAT', '合约代码格式错误'],
    ['IF2513', 'STANDARD', 'PRODUCT_NOT_FOUND', '品种"IF2513"不存在'],
    ['IF', 'STANDARD', 'NO_EXPIRATION', 'IF缺少到期月份'],
    ['IF2510', 'STANDARD', 'INVALID_EXPIRATION', 'IF的202510月份没有数据'],
  ] as const)('%s as %s: %s', (code, format, type, title) => {
    expect(validate(code, format)).toMatchObject({ type, title });
  });

  it('names the months that can be shown', () => {
    expect(validate('IF2510').description).toBe('当前"IF"可用月份:  202508, 202509');
  });

  it.each([
    [{ format: 'STANDARD', productUnd: 'IF', expiration: '2508' }, 'IF2508'],
    [{ format: 'STANDARD', productUnd: 'IF', expiration: '202508' }, 'IF2508'],
    [{ format: 'STANDARD', productUnd: 'IF', expiration: null, fallbackExpiration: '2509' }, 'IF2509'],
    [{ format: 'STANDARD', productUnd: 'IF', expiration: '' }, null],
    [{ format: 'PRODUCT_ONLY', productUnd: 'IF', expiration: '2508' }, 'IF'],
    [{ format: 'PRODUCT_ONLY', productUnd: '', expiration: '2508' }, null],
  ] as const)('is built from %o', (parts, code) => {
    expect(buildProductRouteCode(parts)).toBe(code);
  });

  it.each([
    [2026, 7, '2608'],
    [2026, 12, '2701'],
  ])('falls back, from the first minutes of %d-%d on, to %s', (year, month, code) => {
    expect(nextMonthCode(shanghaiTime(year, month, 1, 0, 5))).toBe(code);
  });
});
