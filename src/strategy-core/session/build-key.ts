import { normalizeOptionChainContracts } from '@/shared-core/quotes/market-dto';
import type { MarketDataDto } from '../instruments/market-data';
import type { SessionProfile, StructureRequest } from './session-types';

type BuildInputs = Pick<
  StructureRequest,
  'definitionId' | 'optionLegs' | 'underlyingLegs' | 'marketDataDto' | 'activeExpiration'
> & { activeProfile?: Pick<SessionProfile, 'productUnd'> | null };

/** Names everything that a strategy is built from: while it stays the same, new quotes need no new strategy. */
export function createBuildKey(inputs: BuildInputs): string {
  return JSON.stringify({
    definitionId: inputs.definitionId,
    definitionSource: inputs.activeProfile?.productUnd ?? '',
    activeExpiration: inputs.activeExpiration,
    contractsKey: getMarketDataContractsKey(inputs.marketDataDto),
    optionLegs: normalizeLegOrder(inputs.optionLegs).map(
      ({ id, strike, optionType, orderSide, quantity, price, expiration, symbol, contract_code }) => ({
        id,
        strike,
        optionType,
        orderSide,
        quantity,
        price,
        expiration,
        symbol,
        contractCode: contract_code,
      }),
    ),
    underlyingLegs: normalizeLegOrder(inputs.underlyingLegs).map(
      ({ id, orderSide, quantity, price, symbol, contract_code }) => ({
        id,
        orderSide,
        quantity,
        price,
        symbol,
        contractCode: contract_code,
      }),
    ),
  });
}

/** The order in which legs were picked makes no difference. */
function normalizeLegOrder<T extends { id: string }>(legs: readonly T[]): T[] {
  return legs.toSorted((a, b) => (a.id < b.id ? -1 : a.id > b.id ? 1 : 0));
}

/** Every series with its strikes. */
function getMarketDataContractsKey(data: MarketDataDto | null | undefined): string | undefined {
  const chains = data?.context.i.c;
  if (!chains) return undefined;
  return Object.entries(chains)
    .flatMap(([symbol, series]) =>
      normalizeOptionChainContracts(series).map(
        (one) => `${symbol}/${one.exp}/${Object.keys(one.s ?? {}).join(' ')}`,
      ),
    )
    .sort()
    .join(';');
}
