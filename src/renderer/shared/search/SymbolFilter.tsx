import { createPortal } from 'react-dom';
import { cn } from '@/ui/cn';
import { Dialog, DialogContent, DialogTitle, DialogTrigger } from '@/ui/Dialog';
import { modalBackdrop } from '@/ui/surface';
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
  return (
    <Dialog open={open} onOpenChange={onOpenChange} modal={false}>
      {/* A modal dialog would have the whole page styled anew, which takes a full page a tenth of a second. */}
      {open &&
        createPortal(
          <div className={cn(modalBackdrop, 'pointer-events-auto animate-none!')} />,
          document.body,
        )}
      <DialogTrigger asChild>{trigger}</DialogTrigger>
      <DialogContent
        showCloseButton={false}
        aria-modal="true"
        aria-describedby={undefined}
        // Whoever presses "/" types on at once, so nothing fades in, and every opening starts anew.
        className="top-[12vh] max-w-190 translate-y-0 animate-none! gap-0 overflow-hidden p-0"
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
