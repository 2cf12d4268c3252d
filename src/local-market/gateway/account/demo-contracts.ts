import type { Contract, Future, Option } from '../contracts/contract';
import type { Counter } from '../counter';

export type ContractChoice = (counter: Counter) => Contract | undefined;

/** The month of a product that carries the trade. */
export function main(code: string): ContractChoice {
  return (counter) => {
    const product = counter.market.product(code);
    const month = product && counter.market.mainUnderlying(product, counter.now());
    return month && counter.contracts.find(month.code, counter.now());
  };
}

/** The main month against the next one. */
export function spread(code: string): ContractChoice {
  return (counter) => {
    const near = main(code)(counter) as Future | undefined;
    const contracts = near ? [...counter.contracts.ofProduct(near.product, counter.now()).values()] : [];
    return contracts.find((contract) => contract.kind === 'spread' && contract.near.id === near?.id);
  };
}

/** The option whose strike is nearest to that distance from the price. */
export function option(code: string, right: 'C' | 'P', distance: number): ContractChoice {
  return (counter) => {
    const { market, contracts } = counter;
    const at = counter.now();
    const product = market.product(code);
    const series = product && market.mainSeries(product, at);
    if (!series) return undefined;
    const wanted = market.lastPrice(series.underlying, at) * (1 + distance);
    const options = [...contracts.ofProduct(product, at).values()].filter(
      (contract): contract is Option =>
        contract.kind === 'option' && contract.series === series && contract.right === right,
    );
    const gap = ({ strike }: Option) => Math.abs(strike - wanted);
    return options.toSorted((one, other) => gap(one) - gap(other))[0];
  };
}
