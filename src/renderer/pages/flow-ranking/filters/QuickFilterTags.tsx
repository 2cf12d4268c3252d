import { Button } from '@/ui/Button';
import { QUICK_FILTERS, type QuickFilter } from './quick-filters';

export const QuickFilterTags = ({ onApply }: { onApply: (filter: QuickFilter) => void }) => (
  <div className="flex flex-wrap gap-1.5">
    {QUICK_FILTERS.map((filter) => (
      <Button
        key={filter.label}
        variant="outline"
        size="mini"
        className="rounded-full px-2"
        onClick={() => onApply(filter)}
      >
        {filter.label}
      </Button>
    ))}
  </div>
);
