import { CheckIcon, ChevronsUpDownIcon } from 'lucide-react';
import { useState } from 'react';
import { getSearchTokens } from '@/shared-core/products/product-search';
import { Command, CommandEmpty, CommandGroup, CommandInput, CommandItem, CommandList } from '@/ui/Command';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { fieldSurface } from '@/ui/surface';
import { groupProductsByExchange, type PositionRankProduct } from './group-products';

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
        <Command>
          <CommandInput placeholder="请输入关键字查询" />
          <CommandList>
            <CommandEmpty>没有匹配的品种</CommandEmpty>
            {groupProductsByExchange(products).map(({ exchangeName, products: listed }) => (
              <CommandGroup key={exchangeName} heading={exchangeName}>
                {listed.map((product) => (
                  <CommandItem
                    key={product.product}
                    value={`${exchangeName} ${product.product_alias} ${product.product}`}
                    keywords={[...getSearchTokens(product.product_alias)]}
                    onSelect={() => {
                      onSelect(product);
                      setOpen(false);
                    }}
                  >
                    {labelOf(product)}
                    {product.product === selected?.product && <CheckIcon className="ml-auto" />}
                  </CommandItem>
                ))}
              </CommandGroup>
            ))}
          </CommandList>
        </Command>
      </PopoverContent>
    </Popover>
  );
}
