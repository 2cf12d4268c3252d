import { MinusIcon, PlusIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { Button } from '@/ui/Button';
import { MAX_QUANTITY, parseQuantityInput } from './leg-input';
import { TextField } from './TextField';

interface Props {
  /** Negative when sold. */
  quantity: number;
  onChange: (quantity: number, isStep?: boolean) => void;
  /** Beside the label. */
  children?: ReactNode;
}

/** The lots of a leg. */
export function QuantityField({ quantity, onChange, children }: Props) {
  return (
    <div className="grid gap-1">
      <span className="flex h-5.5 items-center gap-1 text-muted-foreground">
        数量
        {children}
      </span>
      <div className="flex gap-1">
        <Button
          variant="outline"
          size="icon-xs"
          aria-label="减少数量"
          disabled={quantity <= -MAX_QUANTITY}
          onClick={() => onChange(quantity - 1, true)}
        >
          <MinusIcon />
        </Button>
        <TextField
          aria-label="数量"
          inputMode="numeric"
          maxLength={4}
          value={String(quantity)}
          onType={(text) => {
            const typed = parseQuantityInput(text, MAX_QUANTITY);
            if (typed !== undefined && typed !== quantity) onChange(typed);
          }}
        />
        <Button
          variant="outline"
          size="icon-xs"
          aria-label="增加数量"
          disabled={quantity >= MAX_QUANTITY}
          onClick={() => onChange(quantity + 1, true)}
        >
          <PlusIcon />
        </Button>
      </div>
    </div>
  );
}
