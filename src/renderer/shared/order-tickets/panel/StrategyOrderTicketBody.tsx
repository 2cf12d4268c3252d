import { OrderTicketContent } from './OrderTicketContent';
import type { OrderTicketBodyProps } from './ticket-body-props';

/** The body of a strategy's ticket. */
export const StrategyOrderTicketBody = (props: OrderTicketBodyProps) => <OrderTicketContent {...props} />;
