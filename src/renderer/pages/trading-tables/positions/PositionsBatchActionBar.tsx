import { Button } from '@/ui/Button';
import { ClosePositionSplitButton } from './ClosePositionSplitButton';
import type { BatchAction } from './model/batch-draft';
import type { CloseVolumeSpec } from './model/close-volume';

interface Props {
  selectedCount: number;
  closeVolumeSpec: CloseVolumeSpec;
  onCloseVolumeSpecChange: (spec: CloseVolumeSpec) => void;
  /** For the selected positions. */
  onAction: (action: BatchAction) => void;
  /** All positions of the table, in full. */
  onCloseAll: () => void;
  onClear: () => void;
}

export function PositionsBatchActionBar(props: Props) {
  const { selectedCount, onAction, onCloseAll, onClear } = props;
  return (
    <div
      role="toolbar"
      aria-label="批量操作"
      // In a low widget it takes one line at most, and none from the last row.
      className="flex shrink-0 flex-wrap items-center gap-1 border-t px-2 py-1 whitespace-nowrap *:shrink-0 [@container(max-height:10rem)]:flex-nowrap [@container(max-height:10rem)]:overflow-x-auto [@container(max-height:10rem)]:[scrollbar-width:none] [@container(max-height:3.5rem)]:hidden"
    >
      <Button size="mini" variant="destructive" onClick={onCloseAll}>
        全平
      </Button>
      <ClosePositionSplitButton
        ariaLabel="平仓"
        spec={props.closeVolumeSpec}
        onSpecChange={props.onCloseVolumeSpecChange}
        onClose={() => onAction('close')}
      />
      <Button size="mini" variant="secondary" onClick={() => onAction('lock')}>
        锁仓
      </Button>
      <Button size="mini" variant="secondary" onClick={() => onAction('reverse')}>
        反手
      </Button>
      <Button size="mini" variant="ghost" onClick={onClear}>
        取消选择
      </Button>
      <span className="text-2xs text-muted-foreground tabular-nums">已选 {selectedCount} 条</span>
    </div>
  );
}
