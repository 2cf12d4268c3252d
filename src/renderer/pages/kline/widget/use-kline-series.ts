import { useMemo } from 'react';
import type { ChartFreq, ChartWindow } from '@/shared-core/calendar/chart-timeframes';
import { getTickPrecision } from '@/shared-core/format/prices';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';
import { getChartQueryRange } from '../../../shared/candles/settings/chart-periods';
import { resolvePriceTicker } from '../../../shared/candles/settings/series-names';
import type { ChartSubject } from '../../../shared/candles/subject/chart-subject';
import { findInstrumentPriceTick } from '../../../shared/order-tickets/prices/instrument-price-tick';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { useTradingDayStart } from './use-trading-day';

interface ChartedContract {
  readonly series: KlineSeries;
  /** 0 where nobody knows it. */
  readonly priceTick: number;
}

/**
 * The bars to load for a contract. Another record loads the chart anew and takes the drawings off it, so there is
 * one only for another contract, span or trading day, not for the passing of time.
 */
export function useKlineSeries(
  subject: ChartSubject,
  showsOption: boolean,
  window: ChartWindow,
  freq: ChartFreq,
): ChartedContract {
  const { profile, optionProfile, expiration: exp } = subject;
  const instrumentId = showsOption ? subject.optionId : subject.underlyingId;
  // The trading front has no products of foreign exchanges. What the service says of them keeps their decimals.
  const productTick = showsOption
    ? optionProfile?.optionMinimumPriceMove
    : profile.underlyingMinimumPriceMove;
  const priceTick = useCtpTradingState(
    ({ instruments, products }) =>
      findInstrumentPriceTick(instrumentId, instruments, products) ?? productTick ?? 0,
  );
  const tradingDay = useCtpTradingState((state) => state.tradingDay);
  const { productUnd, exchange, hasNightTrading, isETF } = profile;
  const dayStart = useTradingDayStart(hasNightTrading);
  const productOpt = optionProfile?.productOpt ?? '';
  const symbolId = optionProfile?.symbolId ?? '';
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new trading day moves the span
  const series = useMemo((): KlineSeries => {
    const names = { instrumentId, productOpt, productUnd, exp };
    return {
      ticker: resolvePriceTicker({ ...names, isOption: showsOption }),
      atmvTicker: resolvePriceTicker({ ...names, isOption: false }),
      instrumentId,
      symbolId,
      exp,
      freq,
      exchange,
      tradingDay,
      hasNightTrading,
      range: getChartQueryRange(window),
      hideVolume: isETF,
      pricePrecision: getTickPrecision(priceTick) ?? 2,
    };
  }, [
    ...[instrumentId, productOpt, productUnd, exp, showsOption, symbolId, freq, window],
    ...[exchange, tradingDay, hasNightTrading, isETF, priceTick, dayStart],
  ]);
  return { series, priceTick };
}
