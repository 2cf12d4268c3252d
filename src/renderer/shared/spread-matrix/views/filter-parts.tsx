/*
 * Supplies the controls for filtering spreads: a count that works as a switch, a group of
 * exclusive choices, a search field, a panel for an empty result and a styled native select. None
 * of them keeps the filter itself; the caller passes the present value in and gets changes through
 * callbacks. A control therefore shows a new choice only after its parent has stored it.
 * NativeSelect passes its other props on to the select element and merges a given className with
 * its own.
 */
import { XIcon } from 'lucide-react';
import type { ComponentProps, ReactNode } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { InputGroup, InputGroupAddon, InputGroupButton, InputGroupInput } from '@/ui/InputGroup';
import { fieldSurface } from '@/ui/surface';
import { ToggleGroup, ToggleGroupItem } from '@/ui/ToggleGroup';
import { SpreadIcon } from './SpreadIcon';

interface ChipProps {
  label: string;
  value: ReactNode;
  /**
   * Set by the caller and not flipped here. It drives both the look and aria-pressed, so what is
   * seen and what is announced agree.
   */
  pressed: boolean;
  onClick: () => void;
}

/** A count that is a switch, too. */
export const SummaryChip = ({ label, value, pressed, onClick }: ChipProps) => (
  <button
    type="button"
    aria-pressed={pressed}
    onClick={onClick}
    className={cn(
      'flex h-8 items-center gap-1.5 rounded-md border px-2.5 whitespace-nowrap transition-colors',
      pressed
        ? 'border-primary-ink bg-primary-soft text-foreground'
        : 'bg-card text-muted-foreground hover:text-foreground',
    )}
  >
    <span className="font-mono text-base font-semibold">{value}</span>
    <span className="text-xs">{label}</span>
  </button>
);

/**
 * The type parameter ties the value, the options and the callback to one union of strings, so a
 * caller gets its own type back without a cast.
 */
interface SegmentedProps<Value extends string> {
  value: Value;
  onChange: (value: Value) => void;
  /**
   * Values have to be unique, as they are the keys, and not empty: onValueChange drops an empty
   * string, so such an option could never be chosen.
   */
  options: readonly { value: Value; label: string }[];
  'aria-label': string;
}

/** One of a few choices. */
export const Segmented = <Value extends string>({
  value,
  onChange,
  options,
  ...label
}: SegmentedProps<Value>) => (
  <ToggleGroup
    type="single"
    value={value}
    // The present choice can't be taken back.
    onValueChange={(next) => next && onChange(next as Value)}
    {...label}
  >
    {options.map((option) => (
      <ToggleGroupItem key={option.value} value={option.value}>
        {option.label}
      </ToggleGroupItem>
    ))}
  </ToggleGroup>
);

interface SearchProps {
  value: string;
  /**
   * Called on every change of the text and with an empty string by the clear button. Nothing is
   * delayed or trimmed here.
   */
  onChange: (text: string) => void;
  placeholder: string;
  label: string;
}

/**
 * The clear button exists only while there is text. Its name is 清空 followed by the label, so the
 * label should read well after that word.
 */
export const FilterSearch = ({ value, onChange, placeholder, label }: SearchProps) => (
  <InputGroup className="h-8 w-56">
    <InputGroupAddon>
      <SpreadIcon kind="search" />
    </InputGroupAddon>
    <InputGroupInput
      value={value}
      onChange={(event) => onChange(event.target.value)}
      placeholder={placeholder}
      aria-label={label}
      className="text-xs"
    />
    {value !== '' && (
      <InputGroupAddon>
        <InputGroupButton size="icon-xs" aria-label={`清空${label}`} onClick={() => onChange('')}>
          <XIcon />
        </InputGroupButton>
      </InputGroupAddon>
    )}
  </InputGroup>
);

interface EmptyProps {
  /**
   * Hidden from screen readers, so the title and the description have to say everything without
   * it. An SVG inside is sized by the panel.
   */
  icon: ReactNode;
  title: string;
  description: string;
  onReset: () => void;
}

/**
 * Offers a way out when the filters leave nothing to show; the button only calls onReset, and
 * clearing the filters is up to the caller.
 */
export const EmptyFilterPanel = ({ icon, title, description, onReset }: EmptyProps) => (
  <div className="flex flex-col items-center gap-2 rounded-lg border border-dashed px-6 py-12 text-center">
    <span aria-hidden="true" className="text-primary-ink [&_svg]:size-8">
      {icon}
    </span>
    <h3 className="text-base font-semibold">{title}</h3>
    <p className="text-muted-foreground">{description}</p>
    <Button variant="outline" size="sm" onClick={onReset}>
      清除筛选
    </Button>
  </div>
);

/** The platform's own list of choices. */
export const NativeSelect = ({ className, ...props }: ComponentProps<'select'>) => (
  <select className={cn(fieldSurface, 'h-8 max-w-44 rounded-md px-2 text-xs', className)} {...props} />
);
