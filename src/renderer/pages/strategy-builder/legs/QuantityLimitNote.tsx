import { CircleAlertIcon } from 'lucide-react';
import { MAX_QUANTITY } from './leg-input';

export const QuantityLimitNote = ({ quantity }: { quantity: number }) =>
  Math.abs(quantity) >= MAX_QUANTITY && (
    <p role="status" className="flex items-center gap-1 text-destructive">
      <CircleAlertIcon aria-hidden="true" className="size-3.5" />
      已达到最大数量限制
    </p>
  );
