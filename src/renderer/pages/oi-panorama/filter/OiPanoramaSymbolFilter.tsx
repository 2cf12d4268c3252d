import { ListFilterIcon, RotateCcwIcon } from 'lucide-react';
import { Button } from '@/ui/Button';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { useOiFilterStore } from '../data/hidden-symbols';
import { SymbolFilterBody } from './SymbolFilterBody';

function ResetButton() {
  const { 'close-symbol': hidden, resetSymbols } = useOiFilterStore();
  return (
    <Button variant="ghost" size="mini" disabled={hidden.length === 0} onClick={resetSymbols}>
      <RotateCcwIcon /> 重置
    </Button>
  );
}

/** Which products the panorama shows. */
export const OiPanoramaSymbolFilter = () => (
  <Popover>
    <PopoverTrigger asChild>
      <Button variant="outline" size="xs">
        <ListFilterIcon className="size-3.5" /> 品种筛选
      </Button>
    </PopoverTrigger>
    <PopoverContent className="flex max-h-[min(480px,var(--room-height))] w-130 flex-col p-0">
      <header className="flex shrink-0 items-center justify-between border-b px-3 py-2">
        <h2 className="font-semibold">品种筛选</h2>
        <ResetButton />
      </header>
      <SymbolFilterBody />
    </PopoverContent>
  </Popover>
);
