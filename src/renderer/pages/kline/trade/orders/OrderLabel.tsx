import { XIcon } from 'lucide-react';
import { memo, type PointerEvent } from 'react';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { Spinner } from '@/ui/Spinner';
import { CHART_LABEL, LABEL_LOOK, LABEL_PLACE, orderLook } from '../order-look';
import { type OrderDeeds, OrderList } from './OrderList';
import { type OpenOrderGroup, summarizeOrders } from './order-groups';

interface Props extends OrderDeeds {
  group: OpenOrderGroup;
  y: number;
  price: string;
  /** Its order is being taken to another price. */
  isSource: boolean;
  canDrag: boolean;
  onPress: (event: PointerEvent, group: OpenOrderGroup) => void;
}

/** Names the orders at one price. A click lists them, a drag takes a single one to another price. */
export const OrderLabel = memo(function OrderLabel(props: Props) {
  const { group, y, price, isSource, canDrag, onPress, onCancel, isBusy } = props;
  const [order, ...others] = group.orders;
  const single = others.length === 0 ? order : undefined;
  const summary = summarizeOrders(group);
  const title = isSource ? '原委托' : canDrag ? '拖动改价或查看委托' : '查看委托';
  const { ink, edge } = orderLook(group.direction);
  const isWaiting = single !== undefined && !isSource && isBusy(single);
  return (
    <div
      {...CHART_LABEL}
      style={{ top: y }}
      className={cn(
        ...[LABEL_PLACE, LABEL_LOOK, 'px-0'],
        isSource
          ? 'border-muted-foreground text-muted-foreground opacity-70'
          : [ink, edge, 'pointer-events-auto'],
      )}
    >
      <Popover>
        <PopoverTrigger asChild>
          <button
            type="button"
            aria-label={`${title} ${summary}`}
            title={`${summary} @ ${price}`}
            className={cn(
              'flex h-full touch-none items-center gap-1 px-1.5 select-none',
              canDrag && 'cursor-grab active:cursor-grabbing',
            )}
            onPointerDown={(event) => onPress(event, group)}
            // The list stays open for those who double-click.
            onClick={(event) => event.detail > 1 && event.preventDefault()}
          >
            {isWaiting && <Spinner size="sm" />}
            {summary}
            {others.length > 0 && <span>· {group.orders.length}笔</span>}
          </button>
        </PopoverTrigger>
        <PopoverContent side="left" align="end" className="w-60">
          <OrderList group={group} price={price} onCancel={onCancel} isBusy={isBusy} />
        </PopoverContent>
      </Popover>
      {single && (
        <button
          type="button"
          aria-label={`撤销委托 ${single.orderSysId.trim()}`}
          className="flex h-full items-center border-l border-inherit px-1 hover:bg-accent disabled:opacity-45"
          disabled={isSource || isBusy(single)}
          onClick={() => onCancel(single)}
        >
          <XIcon className="size-3" />
        </button>
      )}
    </div>
  );
});
