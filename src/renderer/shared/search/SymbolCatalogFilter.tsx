import type { ReactElement } from 'react';
import { Drawer, DrawerContent, DrawerHandle, DrawerTitle, DrawerTrigger } from '@/ui/Drawer';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { SymbolFilterContent } from './SymbolFilterContent';
import type { SymbolSelectHandler } from './symbol-channels';
import type { SymbolFilterData } from './use-symbol-filter-model';

export type SymbolCatalogFilterProps = {
  data: SymbolFilterData;
  presentation: 'popover' | 'drawer';
  open: boolean;
  onOpenChange: (open: boolean) => void;
  /** Without it, months are followed, and by a click no longer. */
  onSelect?: SymbolSelectHandler;
  /** The element that opens it. */
  trigger: ReactElement;
  contentAlign?: 'start' | 'center' | 'end';
};

const keepFocus = (event: Event) => event.preventDefault();

/** The product picker below its trigger, or in a drawer from the edge of a small window. */
export function SymbolCatalogFilter(props: SymbolCatalogFilterProps) {
  const { data, presentation, open, onOpenChange, onSelect, trigger, contentAlign = 'start' } = props;
  const isMobile = presentation === 'drawer';
  const content = (
    <SymbolFilterContent
      data={data}
      onSelect={onSelect}
      onDismiss={() => onOpenChange(false)}
      isMobile={isMobile}
    />
  );
  if (isMobile) {
    return (
      <Drawer open={open} onOpenChange={onOpenChange}>
        <DrawerTrigger asChild>{trigger}</DrawerTrigger>
        <DrawerContent
          className="h-[82vh] rounded-t-xl"
          aria-describedby={undefined}
          onOpenAutoFocus={keepFocus}
        >
          <DrawerHandle className="my-2" />
          <DrawerTitle className="sr-only">全局搜索</DrawerTitle>
          <div className="min-h-0 flex-1">{content}</div>
        </DrawerContent>
      </Drawer>
    );
  }
  return (
    <Popover open={open} onOpenChange={onOpenChange}>
      <PopoverTrigger asChild>{trigger}</PopoverTrigger>
      <PopoverContent
        align={contentAlign}
        sideOffset={8}
        className="flex w-190 flex-col border-0 bg-transparent p-0 shadow-none"
        onOpenAutoFocus={keepFocus}
      >
        {content}
      </PopoverContent>
    </Popover>
  );
}
