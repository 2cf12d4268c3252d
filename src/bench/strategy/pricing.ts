import { getOptionGreeks } from '@/strategy-core/pricing/option-greeks';
import { OptionPricingCalculator } from '@/strategy-core/pricing/option-pricing-calculator';
import { ExerciseStyle, type OptionType } from '@/strategy-core/pricing/option-types';
import { type Figure, measure } from '../measure';

const SPOT = 100;
const RATE = 0.02;
const STYLES = [
  ['European', ExerciseStyle.European],
  ['American', ExerciseStyle.American],
] as const;

/** Column by column, so that reading the samples costs next to nothing. */
interface Samples {
  size: number;
  strike: Float64Array;
  dte: Float64Array;
  volatility: Float64Array;
  price: Float64Array;
}

const typeOf = (index: number): OptionType => (index % 2 === 0 ? 1 : 2);

/** Calls and puts of futures over months and volatilities, at the strikes that trade: those with time value. */
function createSamples(style: ExerciseStyle): Samples {
  const rows: [strike: number, dte: number, volatility: number][] = [];
  for (const dte of [5, 20, 45, 90, 180]) {
    for (const volatility of [0.12, 0.2, 0.35]) {
      for (let deviations = -1.5; deviations <= 1.5; deviations += 0.15) {
        const strike = SPOT * Math.exp(deviations * volatility * Math.sqrt(dte / 365));
        rows.push([strike, dte, volatility], [strike, dte, volatility]);
      }
    }
  }
  const samples = {
    size: rows.length,
    strike: Float64Array.from(rows, ([strike]) => strike),
    dte: Float64Array.from(rows, ([, dte]) => dte),
    volatility: Float64Array.from(rows, ([, , volatility]) => volatility),
    price: new Float64Array(rows.length),
  };
  for (let i = 0; i < samples.size; i++) samples.price[i] = priceAt(samples, style, i);
  return samples;
}

function priceAt({ strike, dte, volatility }: Samples, style: ExerciseStyle, i: number): number {
  return OptionPricingCalculator.getTheoreticalOptionPrice(
    SPOT,
    strike[i]!,
    typeOf(i),
    style,
    dte[i]!,
    volatility[i]!,
    RATE,
    RATE,
  );
}

/** `work` goes through all samples and returns a sum, so that nothing of it can be left out. */
function perSecond(style: ExerciseStyle, work: (samples: Samples) => number): number {
  const samples = createSamples(style);
  const elapsed = measure(() => {
    if (Number.isNaN(work(samples))) throw new Error('A sample has no value');
  });
  return (samples.size / elapsed) * 1000;
}

export function benchPrices(): Figure[] {
  return STYLES.map(([name, style]) => {
    const value = perSecond(style, (samples) => {
      let sum = 0;
      for (let i = 0; i < samples.size; i++) sum += priceAt(samples, style, i);
      return sum;
    });
    return { name: `${name} option prices`, value, unit: '/s' };
  });
}

export function benchGreeks(): Figure[] {
  return STYLES.map(([name, style]) => {
    const value = perSecond(style, (samples) => {
      const { strike, dte, volatility } = samples;
      let sum = 0;
      for (let i = 0; i < samples.size; i++) {
        const greeks = getOptionGreeks(
          typeOf(i),
          style,
          SPOT,
          strike[i]!,
          dte[i]!,
          volatility[i]!,
          RATE,
          RATE,
        );
        sum += greeks.price + greeks.delta + greeks.gamma + greeks.theta + greeks.vega + greeks.rho;
      }
      return sum;
    });
    return { name: `${name} options with price and all greeks`, value, unit: '/s' };
  });
}

export function benchImpliedVolatilities(): Figure[] {
  return STYLES.map(([name, style]) => {
    const value = perSecond(style, ({ size, price, strike, dte }) => {
      let sum = 0;
      for (let i = 0; i < size; i++) {
        const years = dte[i]! / 365;
        const iv = OptionPricingCalculator.getIv(
          typeOf(i),
          style,
          price[i]!,
          SPOT,
          strike[i]!,
          years,
          RATE,
          RATE,
        );
        // A deep option at its intrinsic value has none.
        if (!Number.isNaN(iv)) sum += iv;
      }
      return sum;
    });
    return { name: `${name} implied volatilities`, value, unit: '/s' };
  });
}
