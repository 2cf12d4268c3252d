// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { replaceMarketData } from '../data/live-market';
import { useMarketExport } from './market-export';

afterEach(() => {
  vi.unstubAllGlobals();
});

it('writes what the table shows in its order, prices with the decimals of their tick', async () => {
  const saveExportFile = vi.fn(async (_file: { suggestedName: string; content: string }) => ({
    status: 'cancelled',
  }));
  vi.stubGlobal('electronAPI', { saveExportFile });
  const row = { product: 'SC', product_alias: '原油', prodUnd: 'SC', exp: '202605', price: 400, ctn: 0.01 };
  const other = { ...row, product: 'LU', product_alias: '燃油', prodUnd: 'LU', price: 0, ctn: 0.02 };
  replaceMarketData([{ ...row, price: 423.8, ctn: -0.0103, valphaT: -0.004 }, other]);
  const { result } = renderHook(() =>
    useMarketExport([other, row], { field: 'ctn', order: 'ascend' }, () => 1),
  );
  await act(() => result.current.exportMarketData('csv'));
  const file = saveExportFile.mock.calls[0]?.[0];
  expect(file?.suggestedName).toMatch(/^市场数据-\d{8}\.csv$/);
  const [titles, values, withoutPrice] = file?.content.split('\n') ?? [];
  expect(titles).toContain('品种,代码,主力月份,最新价,标的涨幅%,到期日');
  expect(values).toMatch(/^原油,SC,202605,423\.8,-1\.03%,,,,-0\.004,/);
  expect(withoutPrice).toMatch(/^燃油,LU,202605,,\+2%,/);
});
