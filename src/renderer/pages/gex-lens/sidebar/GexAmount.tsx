import { cn } from '@/ui/cn';
import { signClass } from '../records/gex-palette';
import { perceivableGex } from '../records/gex-values';

/** An exposure in the colour of its sign. */
export const GexAmount = ({ bn, className }: { bn: number; className?: string }) => (
  <span className={cn('tabular-nums', signClass(bn), className)}>{perceivableGex(bn)}</span>
);
