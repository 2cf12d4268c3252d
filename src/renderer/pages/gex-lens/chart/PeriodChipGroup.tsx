import { cn } from '@/ui/cn';

interface Props<Option extends string> {
  value: Option;
  options: readonly Option[];
  labels: Readonly<Record<Option, string>>;
  onChange: (option: Option) => void;
  ariaLabel: string;
  /** Why an option can't be chosen just now. */
  limitOf?: (option: Option) => string | undefined;
}

/** A row of choices of which one is on. */
export function PeriodChipGroup<Option extends string>(props: Props<Option>) {
  const { value, options, labels, onChange, ariaLabel, limitOf } = props;
  return (
    // biome-ignore lint/a11y/useSemanticElements: no form
    <div role="group" aria-label={ariaLabel} className="flex shrink-0 gap-0.5">
      {options.map((option) => {
        const limit = limitOf?.(option);
        return (
          <span key={option} title={limit}>
            <button
              type="button"
              aria-pressed={option === value}
              disabled={limit !== undefined}
              onClick={() => option !== value && onChange(option)}
              className={cn(
                'h-6 rounded-sm px-2 text-xs whitespace-nowrap text-muted-foreground',
                option === value
                  ? 'bg-secondary font-semibold text-foreground'
                  : 'enabled:hover:text-foreground',
                'disabled:cursor-not-allowed disabled:opacity-50',
              )}
            >
              {labels[option]}
            </button>
          </span>
        );
      })}
    </div>
  );
}
