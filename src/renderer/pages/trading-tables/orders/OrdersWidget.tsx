/*
 * Draws the orders widget as tabs over three kinds of orders. The chosen tab is not local state:
 * it is read from the widget's config, and a click writes it there, so the column menu, which
 * reads the same config, follows along. Only the table of the current view is mounted, and what
 * another one held in local state is gone after a switch.
 */
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/ui/Tabs';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { ExecOrdersTable } from '../exercise/ExecOrdersTable';
import { ConditionalOrdersPanel } from '../stop-orders/ConditionalOrdersPanel';
import { CancelOrdersButton } from './CancelOrdersButton';
import { type OrdersView, readOrdersView } from './column-sets';
import { OrdersTable } from './OrdersTable';

/**
 * The tabs appear in this order.
 */
const VIEWS: readonly { view: OrdersView; label: string }[] = [
  { view: 'all', label: '所有委托单' },
  { view: 'conditional', label: '条件单' },
  { view: 'exec', label: '行权单' },
];

/** The orders of the session, each kind in a table of its own. */
export function OrdersWidget(props: WidgetBodyProps) {
  const { config, onConfigChange } = props;
  // The button that cancels all orders and the content below both depend on this value, so they
  // switch together.
  const view = readOrdersView(config);
  return (
    <Tabs
      value={view}
      onValueChange={(tab) => onConfigChange({ ...config, tab })}
      className="size-full bg-card"
    >
      <div className="flex items-center border-b pr-2">
        <TabsList className="min-w-0 flex-1 overflow-x-clip border-b-0">
          {VIEWS.map((option) => (
            <TabsTrigger key={option.view} value={option.view}>
              {option.label}
            </TabsTrigger>
          ))}
        </TabsList>
        {view === 'all' && <CancelOrdersButton />}
      </div>
      <TabsContent value={view} className="flex flex-col">
        {view === 'all' && <OrdersTable {...props} />}
        {view === 'exec' && <ExecOrdersTable {...props} />}
        {view === 'conditional' && <ConditionalOrdersPanel {...props} />}
      </TabsContent>
    </Tabs>
  );
}
