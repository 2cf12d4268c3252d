import { toast } from '@/components/toast/toast';
import type { OrderNotice } from '../../../shared/order-tickets/sending/order-notice';

const SHOW = { ...toast, normal: toast };

/** Tells of a declaration on as many lines as it has. */
export function showExecNotice({ tone, title, description }: OrderNotice): void {
  SHOW[tone](title, { description: <span className="whitespace-pre-line">{description}</span> });
}
