import type { Contract, Option, Spread } from '../contracts/contract';
import type { Counter } from '../counter';

export type ContractChoice = (counter: Counter) => Contract | undefined;

const productOf = ({ contracts }: Counter, code: string) =>
  contracts.products.find((product) => product.code === code);

/** The month of a product that carries the trade. */
export function main(code: string): ContractChoice {
  return (counter) => {
    const product = productOf(counter, code);
    const month = product && counter.market.mainUnderlying(product, counter.now());
    return month && counter.contracts.find(month.code, counter.now());
  };
}

function spreadsOf(counter: Counter, code: string): Spread[] {
  const product = productOf(counter, code);
  const contracts = product ? [...counter.contracts.ofProduct(product, counter.now()).values()] : [];
  return contracts.filter((contract) => contract.kind === 'spread');
}

/** The main month against the next one. */
export function spread(code: string): ContractChoice {
  return (counter) => {
    const near = main(code)(counter);
    return spreadsOf(counter, code).find((contract) => contract.near.id === near?.id);
  };
}

/** Offered, but not traded on that day. */
export function quietSpread(...codes: readonly string[]): ContractChoice {
  return (counter) =>
    codes
      .flatMap((code) => spreadsOf(counter, code))
      .find((contract) => {
        const { volume, asks } = counter.quotes.of(contract, counter.now());
        return volume === 0 && asks.length > 0;
      });
}

/** The option whose strike is nearest to that distance from the price: of the main month, or of a later one. */
export function option(code: string, right: 'C' | 'P', distance: number, monthsLater = 0): ContractChoice {
  return (counter) => {
    const { market, contracts } = counter;
    const at = counter.now();
    const product = productOf(counter, code);
    const main = product && market.mainSeries(product, at);
    const all = product ? market.series(product, at) : [];
    const series = all[all.findIndex(({ exp }) => exp === main?.exp) + monthsLater];
    if (!main || !series) return undefined;
    const wanted = market.lastPrice(series.underlying, at) * (1 + distance);
    const options = [...contracts.ofProduct(product, at).values()].filter(
      (contract): contract is Option =>
        contract.kind === 'option' && contract.series.exp === series.exp && contract.right === right,
    );
    const gap = ({ strike }: Option) => Math.abs(strike - wanted);
    return options.toSorted((one, other) => gap(one) - gap(other))[0];
  };
}
