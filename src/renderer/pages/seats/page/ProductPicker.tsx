import { CheckIcon, ChevronsUpDownIcon } from 'lucide-react';
import { useRef, useState } from 'react';
import { Command, CommandEmpty, CommandGroup, CommandInput, CommandItem, CommandList } from '@/ui/Command';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { fieldSurface } from '@/ui/surface';
import { takeMarkedItem, useMarkedItem } from '../../../shared/search/use-marked-item';
import { useSearchEnter } from '../../../shared/search/use-search-enter';
import { findProducts, groupProductsByExchange, type PositionRankProduct } from './group-products';

interface Props {
  products: readonly PositionRankProduct[];
  selected: PositionRankProduct | undefined;
  onSelect: (product: PositionRankProduct) => void;
}

const labelOf = ({ product_alias, product }: PositionRankProduct) => `${product_alias}/${product}`;

/** Picks one of the products whose holders are published, by name (also in pinyin), code or exchange. */
export function ProductPicker({ products, selected, onSelect }: Props) {
  const [isOpen, setOpen] = useState(false);
  return (
    <Popover open={isOpen} onOpenChange={setOpen}>
      <PopoverTrigger
        role="combobox"
        aria-expanded={isOpen}
        aria-label="品种"
        className={cn(
          fieldSurface,
          'flex h-7 w-40 items-center justify-between gap-2 rounded-md px-2 text-xs',
        )}
      >
        <span className={cn('truncate', !selected && 'text-muted-foreground')}>
          {selected ? labelOf(selected) : '选择品种'}
        </span>
        <ChevronsUpDownIcon className="size-3.5 shrink-0 text-muted-foreground" />
      </PopoverTrigger>
      <PopoverContent align="start" className="w-64 overflow-hidden p-0">
        <ProductSearch
          products={products}
          selected={selected}
          onSelect={(product) => {
            onSelect(product);
            setOpen(false);
          }}
        />
      </PopoverContent>
    </Popover>
  );
}

function ProductSearch({ products, selected, onSelect }: Props) {
  const [text, setText] = useState('');
  const list = useRef<HTMLDivElement>(null);
  const [marked, setMarked] = useMarkedItem(list);
  const pressKey = useSearchEnter(text, products.length > 0, () => takeMarkedItem(list.current));
  const drawItems = (listed: readonly PositionRankProduct[]) =>
    listed.map((product) => (
      <CommandItem key={product.product} value={product.product} onSelect={() => onSelect(product)}>
        {labelOf(product)}
        {product.product === selected?.product && <CheckIcon className="ml-auto" />}
      </CommandItem>
    ));
  return (
    <Command shouldFilter={false} value={marked} onValueChange={setMarked} onKeyDown={pressKey}>
      <CommandInput placeholder="请输入关键字查询" onValueChange={setText} />
      <CommandList ref={list}>
        <CommandEmpty>没有匹配的品种</CommandEmpty>
        {text.trim() === ''
          ? groupProductsByExchange(products).map(({ exchangeName, products: listed }) => (
              <CommandGroup key={exchangeName} heading={exchangeName}>
                {drawItems(listed)}
              </CommandGroup>
            ))
          : drawItems(findProducts(products, text))}
      </CommandList>
    </Command>
  );
}
