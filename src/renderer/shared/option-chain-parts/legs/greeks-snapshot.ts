import { isValidVol } from '@/shared-core/quotes/volatility';
import type { GreeksSnapshot } from '../../order-tickets/figures/cash-greeks';
import { isUsablePrice } from '../../trading/quotes/usable-price';
import type { OptionChainModel } from '../model/chain-model';

/** What the chain knows of the given contracts. */
export function readGreeksSnapshot(
  { quotesByCode, underlyingQuote, underlyingContractCode }: OptionChainModel,
  codes: readonly string[],
): GreeksSnapshot {
  const quotes = codes.flatMap((code) => quotesByCode.get(code) ?? []);
  const forward = quotes.find(({ fwd }) => isUsablePrice(fwd))?.fwd;
  const price = underlyingQuote?.value;
  return {
    byInstrumentId: new Map(
      quotes.map(({ contract_code, iv, delta, gamma, vega, theta }) => [
        contract_code.trim(),
        // Without a volatility there are no greeks either: the model has 0 for what is missing.
        isValidVol(iv) ? { delta, gamma, vega, theta } : {},
      ]),
    ),
    forwardByUnderlyingId: new Map(forward === undefined ? [] : [[underlyingContractCode, forward]]),
    underlyingPriceByInstrumentId: new Map(isUsablePrice(price) ? [[underlyingContractCode, price]] : []),
  };
}

/** Another text when the greeks are others; prices, which move all the time, don't matter. */
export const greeksKey = ({ quotesByCode }: OptionChainModel, codes: readonly string[]): string =>
  codes
    .map((code) => {
      const { iv, delta, gamma, vega, theta, fwd } = quotesByCode.get(code) ?? {};
      return [code, isValidVol(iv), delta, gamma, vega, theta, fwd].join();
    })
    .join('\n');
