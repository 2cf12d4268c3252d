import type { StrategyItem } from '@/strategy-core/strategy/strategy-item';
import { formatPositionPriceInputValue, parseNonNegativePriceInput } from './leg-input';
import { TextField } from './TextField';

interface Props {
  item: StrategyItem;
  maxLength: number;
  placeholder: string;
  onChange: (basis: number) => void;
}

function getBasisLabel({ isClosed, isCustomPrice }: StrategyItem): string {
  if (isClosed) return '开仓价';
  return isCustomPrice ? '成本价' : '现价';
}

/** What opening the leg has cost, or costs now. */
export function BasisField({ item, maxLength, placeholder, onChange }: Props) {
  const label = getBasisLabel(item);
  return (
    <div className="grid gap-1">
      <span className="flex h-5.5 items-center text-muted-foreground">{label}</span>
      <TextField
        aria-label={label}
        inputMode="decimal"
        maxLength={maxLength}
        placeholder={placeholder}
        value={formatPositionPriceInputValue(item.basis, item.priceFormat)}
        onCommit={(text) => {
          const typed = parseNonNegativePriceInput(text);
          if (typed !== undefined && typed !== item.basis) onChange(typed);
        }}
      />
    </div>
  );
}
