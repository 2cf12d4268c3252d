import { PlusIcon } from 'lucide-react';
import { memo } from 'react';
import { Button } from '@/ui/Button';
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuTrigger,
} from '@/ui/DropdownMenu';
import { type AddSelection, ContractType, TradingPosition } from '../session/add-leg';
import { AddOptionMenu } from './AddOptionMenu';

const UNDERLYING_ACTIONS = [
  { position: TradingPosition.Long, actionText: '买入', className: 'text-up' },
  { position: TradingPosition.Short, actionText: '卖出', className: 'text-down' },
] as const;

interface Props {
  /** Of a new option, where it is not the one in the page's header. */
  month?: string;
  disabled: boolean;
  onSelect: (selection: AddSelection) => void;
}

export const AddContractButton = memo(function AddContractButton({ month, disabled, onSelect }: Props) {
  return (
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger asChild>
        <Button variant="outline" size="xs" disabled={disabled}>
          <PlusIcon />
          添加合约
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start">
        <DropdownMenuLabel>期权{month && ` ${month}`}:</DropdownMenuLabel>
        <AddOptionMenu month={month} onSelect={onSelect} Item={DropdownMenuItem} />
        <DropdownMenuLabel>标的:</DropdownMenuLabel>
        {UNDERLYING_ACTIONS.map(({ position, actionText, className }) => (
          <DropdownMenuItem
            key={position}
            onClick={() => onSelect({ contractType: ContractType.Equity, position })}
          >
            <span className={className}>{actionText}</span>
            <span className="text-future">标的</span>
          </DropdownMenuItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  );
});
