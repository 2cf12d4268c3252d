import { CtpOrderConfirmHost, type CtpOrderConfirmHostProps } from './CtpOrderConfirmHost';
import { OrderTicketLayer } from './OrderTicketLayer';

/** Shows a ticket over a whole page, which stays in use beside it. */
export const CtpOrderConfirmPortal = (props: CtpOrderConfirmHostProps) => (
  <OrderTicketLayer>
    <CtpOrderConfirmHost {...props} />
  </OrderTicketLayer>
);
