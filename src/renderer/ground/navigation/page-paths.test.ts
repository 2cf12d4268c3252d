import { expect, it } from 'vitest';
import { parseImageUploadFile } from '@/components/image-upload/image-upload';
import {
  buildGexLensPath,
  buildLightChartPath,
  marketContentViewFromSearch,
  withMarketContentView,
} from './page-paths';

it('leads to the routes of the product pages', () => {
  expect(buildLightChartPath('au', '202506')).toBe('/chart/light/au2506');
  expect(buildGexLensPath('au', '2025-06', 'a=1&b=2')).toBe('/gex/lens/au2506?a=1&b=2');
  expect([buildLightChartPath('', '2506'), buildLightChartPath('au', '主力')]).toEqual([null, null]);
});

it('reads and writes the view in the address', () => {
  const views = ['?view=table', 'view=panorama', '?view=Table', ''].map(marketContentViewFromSearch);
  expect(views).toEqual(['table', 'panorama', null, null]);
  expect(withMarketContentView('?a=1&view=table&b=2&view=x', 'panorama')).toBe('?a=1&view=panorama&b=2');
  expect(withMarketContentView('', 'table')).toBe('?view=table');
});

const file = (size: number, type = 'image/png') => new File([new Uint8Array(size)], 'picture', { type });
it.each([
  [file(4), 4, null],
  [file(5), 4, '图片大小不能超过 0.0MB'],
  [file(9, 'text/plain'), 4, '请上传图片文件'],
  [undefined, 4, '请选择图片'],
  [file(5 * 1024 * 1024 + 1), undefined, '图片大小不能超过 5MB'],
])('takes pictures of a reasonable size only', (chosen, maxSizeBytes, error) => {
  const result = parseImageUploadFile(chosen, { requiredMessage: '请选择图片', maxSizeBytes });
  expect(result).toEqual({ file: error ? null : chosen, error });
});
