import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import { OptionPricingCalculator } from '@/strategy-core/pricing/option-pricing-calculator';
import {
  ExerciseStyle,
  InstrumentType,
  OptionType,
  SettlementStyle,
} from '@/strategy-core/pricing/option-types';

export const MONTHS = 12;
export const STRIKES = 60;
const DAY_MS = 86_400_000;

/** A futures product as the service sends it: every month quoted at every strike. */
export function createMarketData(now = Date.now()): MarketDataDto {
  const months = Array.from({ length: MONTHS }, (_, index) => {
    const dte = 20 + 30 * index;
    const exp = new Date(now + dte * DAY_MS).toISOString().slice(2, 10).replaceAll('-', '');
    return { symbol: `CU${exp.slice(0, 4)}`, exp, dte, last: 100 + index };
  });
  const pf = { type: 1, increment: 0.01, decimals: 2 };
  return {
    context: {
      r: { '1m': 0.015, '1y': 0.02 },
      i: {
        s: { day: { tz: 'Asia/Shanghai', r: '9:00-15:00' } },
        i: months.map(({ symbol, last }) => ({
          s: symbol,
          n: symbol,
          t: InstrumentType.Future,
          sh: 'day',
          pf,
          x: 10,
          l: last,
          p: last,
        })),
        c: Object.fromEntries(
          months.map(({ symbol, exp, dte, last }) => [
            symbol,
            {
              n: `CU:${exp}`,
              exp,
              x: 10,
              ss: SettlementStyle.Close,
              ae: ExerciseStyle.American,
              spc: 1,
              pf,
              sh: 'day',
              s: Object.fromEntries(
                Array.from({ length: STRIKES }, (_, index) => {
                  const strike = 70 + index;
                  return [
                    String(strike),
                    {
                      c: quote(OptionType.Call, last, strike, dte),
                      p: quote(OptionType.Put, last, strike, dte),
                    },
                  ];
                }),
              ),
            },
          ]),
        ),
      },
    },
  };
}

function quote(type: OptionType, last: number, strike: number, dte: number) {
  const { American } = ExerciseStyle;
  const price = OptionPricingCalculator.getTheoreticalOptionPrice(
    last,
    strike,
    type,
    American,
    dte,
    0.22,
    0.02,
    0.02,
  );
  return {
    b: price - 0.01,
    a: price + 0.01,
    p: price,
    f: last,
    iv: 22,
    o: 100,
    v: 50,
    cc: `cu${type}${strike}`,
  };
}
