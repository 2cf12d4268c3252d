// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import type { OptionRankingRow } from '@/http/flow/flow-contract';
import { useRankingExport } from './ranking-export';

afterEach(() => {
  vi.unstubAllGlobals();
});

it('writes prices and lots as they are, and nothing for what is not known', async () => {
  // Answers as if the user had closed the save dialog. The content is complete by then, so the
  // test can read it from the call.
  const saveExportFile = vi.fn(async (_file: { suggestedName: string; content: string }) => ({
    status: 'cancelled',
  }));
  vi.stubGlobal('electronAPI', { saveExportFile });
  const row = { full_name: '50ETF2604购3.4', last_trade_price: 0.0628, ctnPct: -29.118, dte: 35.188 };
  // An unknown amount and an open interest of 0 stand side by side: the first must give an empty
  // cell, the second a 0.
  const figures = { volume: 42_600, volume_value: null, oi: 0 };
  const { result } = renderHook(() =>
    useRankingExport([{ ...row, ...figures } as unknown as OptionRankingRow]),
  );
  await act(() => result.current.exportRanking('csv'));
  const file = saveExportFile.mock.calls[0]?.[0];
  expect(file?.suggestedName).toMatch(/^异动数据-\d{8}\.csv$/);
  const [titles, values] = file?.content.split('\n') ?? [];
  // The file begins with a byte order mark, ahead of the first title.
  expect(titles).toMatch(/^\uFEFF期权合约,合约价格,涨幅\(%\),剩余时间,标的价格,实虚值\(%\),成交量,/);
  // Shares and days are rounded, -29.118 to -29.12 and 35.188 to 35.19, while the price keeps its
  // four decimals. Fields absent from the row still hold their place as empty cells.
  expect(values).toMatch(/^50ETF2604购3.4,0\.0628,-29\.12,35\.19,,,42600,,0,/);
});
