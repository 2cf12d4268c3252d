/*
 * A small dropdown whose button shows the label of the current value. It keeps no value of its
 * own: a choice goes to onChange, and the button changes when the parent passes the new value.
 */
import { ChevronDownIcon } from 'lucide-react';
import { Button } from '@/ui/Button';
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '@/ui/DropdownMenu';

interface ChoiceProps<Value extends string> {
  label: string;
  items: readonly { value: Value; label: string }[];
  /**
   * Wider than Value on purpose of the types: a value that matches no item is accepted, and the
   * button then shows just the arrow.
   */
  value: string;
  onChange: (value: Value) => void;
}

/** One of a few, in a line of controls. */
export function Choice<Value extends string>({ label, items, value, onChange }: ChoiceProps<Value>) {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <Button variant="ghost" size="mini" aria-label={label} title={label}>
          {items.find((item) => item.value === value)?.label}
          <ChevronDownIcon className="text-muted-foreground" />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuRadioGroup
          value={value}
          onValueChange={(next) => {
            // The radio group reports a plain string. Looking it up among the items gives back the
            // narrow type without a cast, and a string that matches none is dropped.
            const chosen = items.find((item) => item.value === next);
            if (chosen) onChange(chosen.value);
          }}
        >
          {items.map((item) => (
            <DropdownMenuRadioItem key={item.value} value={item.value}>
              {item.label}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
