// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import type { ChartSubject } from '../../../shared/candles/subject/chart-subject';
import { profilesOf } from '../../../shared/search/testing-profiles';
import { useKlineSeries } from './use-kline-series';

const catalogue = vi.hoisted(() => ({ instruments: [] as unknown[], products: [], tradingDay: '' }));
vi.mock('../../../shared/trading/provider/hooks', () => ({
  useCtpTradingState: (select: (state: typeof catalogue) => unknown) => select(catalogue),
}));

it('shows the decimals of a contract that the trading front does not know', () => {
  const [copper] = profilesOf(['HG', '美铜', ['202605']]);
  const profile = { ...copper!, underlyingMinimumPriceMove: 0.0005, optionMinimumPriceMove: 0.05 };
  const subject: ChartSubject = {
    profile,
    optionProfile: profile,
    expiration: '202605',
    underlyingId: 'hg2605',
    optionId: '',
  };
  const decimalsOf = (shown: ChartSubject) => {
    const { series, priceTick } = renderHook(() => useKlineSeries(shown, false, '1D', '1m')).result.current;
    return [priceTick, series.pricePrecision];
  };
  expect(decimalsOf(subject)).toEqual([0.0005, 4]);
  expect(decimalsOf({ ...subject, profile: { ...profile, underlyingMinimumPriceMove: 0 } })).toEqual([0, 2]);
  catalogue.instruments = [sampleInstrument({ instrumentId: 'hg2605', priceTick: 0.5 })];
  expect(decimalsOf(subject)).toEqual([0.5, 1]);
});
