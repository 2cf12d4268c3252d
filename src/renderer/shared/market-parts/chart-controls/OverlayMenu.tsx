import type { ComponentProps, ReactNode } from 'react';
import { Button } from '@/ui/Button';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { FormulaIcon } from '../../../ground/icons/feature-icons';

interface Props {
  /** The switches. */
  children: ReactNode;
  label?: string;
  align?: ComponentProps<typeof PopoverContent>['align'];
}

const keepFocus = (event: Event) => event.preventDefault();

/** What a chart can lay over its main series. */
export function OverlayMenu({ children, label = '叠加', align = 'end' }: Props) {
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button variant="outline" size="icon-xs" aria-label={label} title={label}>
          <FormulaIcon />
        </Button>
      </PopoverTrigger>
      <PopoverContent
        align={align}
        sideOffset={6}
        className="flex w-64 flex-col p-1"
        onOpenAutoFocus={keepFocus}
        onCloseAutoFocus={keepFocus}
      >
        {children}
      </PopoverContent>
    </Popover>
  );
}
