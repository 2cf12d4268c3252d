/*
 * Shows one saved filter as a card with its name, its conditions in words, and buttons to apply or
 * delete it. It holds no state and makes no request to delete or apply: both go to the parent
 * through callbacks.
 */
import { Trash2Icon } from 'lucide-react';
import { Badge } from '@/components/Badge';
import type { SavedFlowFilter } from '@/http/flow/flow-contract';
import { Button } from '@/ui/Button';
import { describeSavedFilter } from './filter-description';
import { useSectorName } from './use-sector-name';

interface Props {
  filter: SavedFlowFilter;
  onApply: (filter: SavedFlowFilter) => void;
  /**
   * Takes no filter, because the parent has already bound the id; onApply is handed the filter
   * itself.
   */
  onDelete: () => void;
}

export function AdvancedFilterCard({ filter, onApply, onDelete }: Props) {
  // Turns a sector's key into its name for the description.
  const sectorName = useSectorName();
  const { id, name, createdAt } = filter;
  // The cloud badge needs an id and the date needs createdAt, so a filter without them still gives
  // a whole card. The condition lines double as React keys, which holds as long as each begins
  // with a label of its own.
  return (
    <li className="flex flex-col gap-1.5 rounded-md border bg-accent/40 p-2.5">
      <div className="flex items-center gap-1.5">
        <h3 className="truncate text-sm font-semibold" title={name}>
          {name}
        </h3>
        {id && <Badge variant="secondary">云端</Badge>}
        <Button
          variant="ghost"
          size="icon-mini"
          aria-label={`删除${name}`}
          title="删除"
          onClick={onDelete}
          className="ml-auto text-muted-foreground hover:text-destructive"
        >
          <Trash2Icon />
        </Button>
      </div>
      <ul className="text-muted-foreground">
        {describeSavedFilter(filter, sectorName).map((line) => (
          <li key={line}>{line}</li>
        ))}
      </ul>
      <div className="flex items-center justify-between text-2xs text-muted-foreground">
        {createdAt && new Date(createdAt).toLocaleDateString('zh-CN')}
        <Button
          variant="outline"
          size="mini"
          className="ml-auto text-foreground"
          onClick={() => onApply(filter)}
        >
          应用
        </Button>
      </div>
    </li>
  );
}
