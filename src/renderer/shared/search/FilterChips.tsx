import { SidewaysRow } from '@/components/navigation/SidewaysRow';
import { cn } from '@/ui/cn';

type FilterChipsProps<Value extends string> = {
  label: string;
  options: readonly { value: Value; label: string }[];
  value: Value;
  onChange: (value: Value) => void;
  isMobile: boolean;
  /** Facets are set smaller than the modes above them. */
  size?: 'mode' | 'facet';
};

const keepFocus = (event: { preventDefault(): void }) => event.preventDefault();

/** One row of choices, of which one holds. The text field beside it keeps the focus. */
export function FilterChips<Value extends string>(props: FilterChipsProps<Value>) {
  const { label, options, value, onChange, isMobile, size = 'mode' } = props;
  return (
    <SidewaysRow
      role="group"
      aria-label={label}
      className={isMobile ? 'flex-wrap' : undefined}
      onKeyDown={(event) => event.stopPropagation()}
    >
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          aria-pressed={option.value === value}
          className={cn(
            'shrink-0 rounded-sm border border-transparent px-2 whitespace-nowrap transition-colors',
            size === 'mode' ? 'h-7 text-xs' : 'h-6 text-2xs',
            option.value !== value && 'text-muted-foreground hover:bg-accent hover:text-foreground',
            option.value === value &&
              (size === 'mode'
                ? 'bg-primary font-semibold text-primary-foreground'
                : 'border-primary-ink/40 bg-primary-soft text-primary-ink'),
          )}
          onMouseDown={keepFocus}
          onClick={() => onChange(option.value)}
        >
          {option.label}
        </button>
      ))}
    </SidewaysRow>
  );
}
