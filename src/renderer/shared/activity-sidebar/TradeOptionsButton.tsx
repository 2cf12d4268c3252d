import type { MouseEvent, ReactNode } from 'react';
import { cn } from '@/ui/cn';

/** Also for other buttons that lead to a trade. */
export const tradeOptionsButtonClassName =
  'inline-flex h-8 w-full items-center justify-center gap-1 rounded-full bg-primary px-4 text-sm font-semibold text-primary-foreground transition-colors hover:bg-primary/88 disabled:opacity-45';

interface Props {
  callback: (event: MouseEvent) => void;
  icon?: ReactNode;
  text?: string;
  disabled?: boolean;
  className?: string;
}

/** Leads from an analysis to trading. */
export const TradeOptionsButton = ({ callback, icon, text = '交易期权', disabled, className }: Props) => (
  <button
    type="button"
    disabled={disabled}
    className={cn(tradeOptionsButtonClassName, className)}
    onClick={callback}
  >
    {icon} {text}{' '}
  </button>
);
