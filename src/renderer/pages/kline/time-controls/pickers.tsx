import { ChevronsUpDownIcon } from 'lucide-react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '@/ui/DropdownMenu';

interface PickerProps<Item extends string> {
  items: readonly Item[];
  labels: Readonly<Record<Item, string>>;
  value: Item;
  onChange: (item: Item) => void;
}

interface ChipsProps<Item extends string> extends PickerProps<Item> {
  isDisabled?: (item: Item) => boolean;
  /** Why a disabled one is. */
  disabledTitle?: (item: Item) => string;
}

export function Chips<Item extends string>(props: ChipsProps<Item>) {
  const { items, labels, value, onChange, isDisabled = () => false, disabledTitle } = props;
  return items.map((item) => (
    // The title is the wrapper's: a disabled button shows none.
    <span key={item} title={isDisabled(item) ? disabledTitle?.(item) : undefined}>
      <Button
        variant="ghost"
        size="mini"
        aria-pressed={item === value}
        disabled={isDisabled(item)}
        className={cn(
          'text-muted-foreground',
          item === value && 'bg-secondary font-semibold text-foreground',
        )}
        onClick={() => onChange(item)}
      >
        {labels[item]}
      </Button>
    </span>
  ));
}

export function TriggerLabel({ label, value }: { label?: string | undefined; value: string }) {
  return (
    <>
      {label && <span className="text-muted-foreground">{label}: </span>}
      {value}
      <ChevronsUpDownIcon />
    </>
  );
}

interface DropdownProps<Item extends string> extends PickerProps<Item> {
  label?: string;
  ariaLabel: string;
}

export function Dropdown<Item extends string>(props: DropdownProps<Item>) {
  const { items, labels, value, onChange, label, ariaLabel } = props;
  const choose = (chosen: string) => {
    const item = items.find((one) => one === chosen);
    if (item) onChange(item);
  };
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <Button variant="ghost" size="mini" aria-label={ariaLabel}>
          <TriggerLabel label={label} value={labels[value]} />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="start">
        <DropdownMenuRadioGroup value={value} onValueChange={choose}>
          {items.map((item) => (
            <DropdownMenuRadioItem key={item} value={item}>
              {labels[item]}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
