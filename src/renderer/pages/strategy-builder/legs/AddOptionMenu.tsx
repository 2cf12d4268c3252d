import type { ComponentType, ReactNode } from 'react';
import { OptionType } from '@/strategy-core/pricing/option-types';
import { type AddSelection, ContractType, TradingPosition } from '../session/add-leg';

const OPTION_ACTIONS = [
  { optionType: OptionType.Call, position: TradingPosition.Long, actionText: '买入', optionLabel: '看涨' },
  { optionType: OptionType.Put, position: TradingPosition.Long, actionText: '买入', optionLabel: '看跌' },
  { optionType: OptionType.Call, position: TradingPosition.Short, actionText: '卖出', optionLabel: '看涨' },
  { optionType: OptionType.Put, position: TradingPosition.Short, actionText: '卖出', optionLabel: '看跌' },
] as const;

interface Props {
  /** Of the new leg; without one it is the strike nearest to the price. */
  strike?: number | null;
  /** The new leg's, where it is not the one in the page's header. */
  month?: string;
  onSelect: (selection: AddSelection) => void;
  /** One line of the surrounding menu. */
  Item: ComponentType<{ onClick: () => void; children: ReactNode }>;
}

/** The options that can be bought or sold. */
export function AddOptionMenu({ strike, month, onSelect, Item }: Props) {
  const hasStrike = strike !== undefined && strike !== null;
  return (
    <>
      {hasStrike && (
        <p className="px-2 py-1 text-2xs text-muted-foreground">添加期权{month && ` ${month}`}:</p>
      )}
      {OPTION_ACTIONS.map(({ optionType, position, actionText, optionLabel }) => (
        <Item
          key={`${optionType}${position}`}
          onClick={() => onSelect({ contractType: ContractType.Option, optionType, position, strike })}
        >
          {actionText}
          {hasStrike && <span className="tabular-nums">{strike}</span>}
          <span className={optionType === OptionType.Call ? 'text-up' : 'text-down'}>{optionLabel}</span>
        </Item>
      ))}
    </>
  );
}
