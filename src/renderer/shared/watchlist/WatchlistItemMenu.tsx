import { CalendarDaysIcon, Trash2Icon } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import type { AvailableExpiration } from '@/shared-core/products/product-profile';
import { FrontMark, MonthLabel } from './MonthLabel';
import { KEEP_EVENTS_INSIDE, MENU_PARTS } from './menu-parts';
import { buildExpirationOptions, toSelectionValue } from './model/expiration-options';
import type { WatchlistRow, WatchMode } from './model/watchlist-row';

type ItemMenuProps = {
  variant: keyof typeof MENU_PARTS;
  trigger: ReactNode;
  row: WatchlistRow;
  availableExpirations: readonly AvailableExpiration[];
  frontMonthExp: string | null;
  existingSymbols: ReadonlySet<string>;
  onExpirationChange: (row: WatchlistRow, exp: string, watchMode: WatchMode) => void;
  onRemove: (row: WatchlistRow) => void;
  onOpenChange?: (open: boolean) => void;
};

/** Turns a watched product to another month, or takes it off the list. */
export function WatchlistItemMenu({ variant, trigger, onOpenChange, ...props }: ItemMenuProps) {
  const { Root, Trigger, Content } = MENU_PARTS[variant];
  const [isOpen, setIsOpen] = useState(false);
  const changeOpen = (open: boolean) => {
    setIsOpen(open);
    onOpenChange?.(open);
  };
  return (
    <Root modal={false} onOpenChange={changeOpen}>
      <Trigger asChild>{trigger}</Trigger>
      <Content {...KEEP_EVENTS_INSIDE}>{isOpen && <MenuEntries variant={variant} {...props} />}</Content>
    </Root>
  );
}

function MenuEntries(props: Omit<ItemMenuProps, 'trigger' | 'onOpenChange'>) {
  const { variant, row, availableExpirations, existingSymbols, frontMonthExp } = props;
  const { Item, Separator, Sub, SubTrigger, SubContent, RadioGroup, RadioItem } = MENU_PARTS[variant];
  const options = buildExpirationOptions(row, availableExpirations, existingSymbols, frontMonthExp);
  const choose = (value: string) => {
    const option = options.find(({ selectionValue }) => selectionValue === value);
    if (option) props.onExpirationChange(row, option.exp, option.watchMode);
  };
  return (
    <>
      <Sub>
        <SubTrigger disabled={options.length === 0}>
          <CalendarDaysIcon />
          切换到期月
        </SubTrigger>
        <SubContent className="min-w-44">
          <RadioGroup value={toSelectionValue(row.watchMode, row.linkExpiration)} onValueChange={choose}>
            {options.map((option) => (
              <RadioItem
                key={option.selectionValue}
                value={option.selectionValue}
                disabled={option.isDisabled}
              >
                <MonthLabel exp={option.exp} days={option.remainingDays}>
                  {option.watchMode === 'front' && <FrontMark />}
                  {option.isCurrent && <span className="text-muted-foreground">(当前)</span>}
                  {option.isDisabled && <span>(已存在)</span>}
                </MonthLabel>
              </RadioItem>
            ))}
          </RadioGroup>
        </SubContent>
      </Sub>
      <Separator />
      <Item variant="destructive" onSelect={() => props.onRemove(row)}>
        <Trash2Icon />
        删除
      </Item>
    </>
  );
}
