import { Button } from '@/ui/Button';
import { PopoverContent } from '@/ui/Popover';

type QuickValuesProps = {
  values: readonly number[];
  onPick: (value: number) => void;
  /** Whether a press outside the list still belongs to its field. */
  isField: (target: Node) => boolean;
};

/** A grid of values to pick with the pointer while the keyboard stays in the field. */
export function QuickValues({ values, onPick, isField }: QuickValuesProps) {
  return (
    <PopoverContent
      align="start"
      sideOffset={6}
      aria-label="快捷数值"
      className="grid w-auto grid-cols-3 gap-1 p-1"
      onOpenAutoFocus={(event) => event.preventDefault()}
      onCloseAutoFocus={(event) => event.preventDefault()}
      onFocusOutside={(event) => event.preventDefault()}
      // The field closes it, and keeps the key from what lies around the field.
      onEscapeKeyDown={(event) => event.preventDefault()}
      onPointerDownOutside={(event) => {
        if (isField(event.target as Node)) event.preventDefault();
      }}
      onMouseDown={(event) => event.preventDefault()}
    >
      {values.map((value) => (
        <Button
          key={value}
          variant="ghost"
          size="xs"
          tabIndex={-1}
          className="min-w-11"
          onClick={() => onPick(value)}
        >
          {value}
        </Button>
      ))}
    </PopoverContent>
  );
}
