import { ListFilterIcon } from 'lucide-react';
import { useState } from 'react';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogTrigger } from '@/ui/Dialog';
import { MarketMetricFilterPanel } from './MarketMetricFilterPanel';
import type { MarketMetricFilters } from './metric-fields';
import { getActiveMarketMetricFieldKeys } from './metric-filters';

interface Props {
  value: MarketMetricFilters;
  onApply: (filters: MarketMetricFilters) => void;
}

/** Opens the ranges of all figures. */
export function MarketMetricFilterButton({ value, onApply }: Props) {
  const [open, setOpen] = useState(false);
  const count = getActiveMarketMetricFieldKeys(value).length;
  return (
    <Dialog open={open} onOpenChange={setOpen}>
      <DialogTrigger asChild>
        <Button variant="outline" size="xs">
          <ListFilterIcon />
          筛选
          {count > 0 && (
            <span className="rounded-full bg-primary px-1.5 text-2xs leading-4 text-primary-foreground">
              {count}
            </span>
          )}
        </Button>
      </DialogTrigger>
      <DialogContent showCloseButton={false} className="max-w-2xl">
        <MarketMetricFilterPanel
          value={value}
          onApply={(filters) => {
            onApply(filters);
            setOpen(false);
          }}
        />
      </DialogContent>
    </Dialog>
  );
}
