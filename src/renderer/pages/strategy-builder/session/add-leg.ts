import type { OptionType } from '@/strategy-core/pricing/option-types';
import type { AddedLeg } from './builder-actions';

/** The side of a new leg, and at the same time its quantity. */
export const TradingPosition = { Long: 1, Short: -1 } as const;
export type TradingPosition = (typeof TradingPosition)[keyof typeof TradingPosition];

export const ContractType = { Option: 0, Equity: 1 } as const;

/** What the user has chosen in one of the menus. */
export type AddSelection =
  | { contractType: typeof ContractType.Equity; position: TradingPosition }
  | {
      contractType: typeof ContractType.Option;
      position: TradingPosition;
      optionType: OptionType;
      /** None: the one nearest to the price. */
      strike?: number | null;
    };

export function toAddedLeg(selection: AddSelection): AddedLeg {
  if (selection.contractType === ContractType.Equity) return { kind: 'equity', quantity: selection.position };
  const { optionType, strike, position } = selection;
  return { kind: 'option', optionType, strike, quantity: position };
}
