import { useRef } from 'react';
import { Dialog, DialogContent, DialogTitle, DialogTrigger } from '@/ui/Dialog';
import { SymbolCatalogFilter, type SymbolCatalogFilterProps } from './SymbolCatalogFilter';
import { SymbolCommandContent, type SymbolCommandContentProps } from './SymbolCommandContent';
import { SymbolFilterContent } from './SymbolFilterContent';

type OmnisearchProps = Pick<
  SymbolCatalogFilterProps,
  'data' | 'open' | 'onOpenChange' | 'onSelect' | 'trigger'
> &
  Omit<SymbolCommandContentProps, 'renderSymbolContent'>;

type SymbolFilterProps =
  ({ variant: 'omnisearch' } & OmnisearchProps) | ({ variant?: 'catalog' } & SymbolCatalogFilterProps);

/** Opens the product picker of a page, or the search for everything. */
export function SymbolFilter(props: SymbolFilterProps) {
  return props.variant === 'omnisearch' ? <Omnisearch {...props} /> : <SymbolCatalogFilter {...props} />;
}

function Omnisearch({ open, trigger, ...props }: OmnisearchProps) {
  const { data, onOpenChange, onSelect } = props;
  const focusedBefore = useRef<Element | null>(null);
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogTrigger asChild>{trigger}</DialogTrigger>
      <DialogContent
        showCloseButton={false}
        aria-describedby={undefined}
        // Whoever presses "/" types on at once, so nothing fades in, and every opening starts anew.
        className="top-[12vh] max-w-190 translate-y-0 animate-none! gap-0 overflow-hidden p-0"
        overlayClassName="animate-none!"
        onOpenAutoFocus={() => {
          focusedBefore.current = document.activeElement;
        }}
        onCloseAutoFocus={(event) => {
          event.preventDefault();
          if (focusedBefore.current instanceof HTMLElement) focusedBefore.current.focus();
        }}
      >
        <DialogTitle className="sr-only">全局搜索</DialogTitle>
        <SymbolCommandContent
          {...props}
          renderSymbolContent={(query, showFilters) => (
            <SymbolFilterContent
              key={String(showFilters)}
              data={data}
              onSelect={onSelect}
              onDismiss={() => onOpenChange(false)}
              isMobile={false}
              embedded
              showFilters={showFilters}
              query={query}
            />
          )}
        />
      </DialogContent>
    </Dialog>
  );
}
