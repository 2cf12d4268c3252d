import type { ReactNode } from 'react';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import type { OrderOption } from '../ticket/order-options';

/** A line of a ticket: what it is at the left, the control at the right. */
export function TicketField({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="flex min-h-7 items-center justify-between gap-3">
      <span className="shrink-0 text-muted-foreground">{label}</span>
      <div className="w-52 min-w-0">{children}</div>
    </div>
  );
}

/** A value that the ticket shows but does not let the user change. */
export function ReadonlyValue({ children }: { children: ReactNode }) {
  return <div className="truncate px-2 text-right tabular-nums">{children}</div>;
}

/** A fact of a strategy, with its label above it. */
export function StrategyFact({ label, children }: { label: ReactNode; children: ReactNode }) {
  return (
    <div className="grid min-w-0 gap-0.5">
      <span className="text-2xs text-muted-foreground">{label}</span>
      <span className="truncate tabular-nums">{children}</span>
    </div>
  );
}

interface TicketSelectProps<Value extends string> {
  label: string;
  value: Value;
  options: readonly OrderOption<Value>[];
  disabled: boolean;
  onChange: (value: Value) => void;
}

export function TicketSelect<Value extends string>(props: TicketSelectProps<Value>) {
  const { label, value, options, disabled, onChange } = props;
  return (
    <Select value={value} disabled={disabled} onValueChange={(next) => onChange(next as Value)}>
      <SelectTrigger size="xs" aria-label={label} className="w-full">
        <SelectValue />
      </SelectTrigger>
      <SelectContent>
        {options.map((option) => (
          <SelectItem key={option.value} value={option.value}>
            {option.label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}
