import { toast } from '@/components/toast/toast';

/** What the user is told of an order, ready to be shown. */
export interface OrderNotice {
  readonly tone: 'normal' | 'success' | 'info' | 'warning' | 'error' | 'loading';
  readonly title: string;
  readonly description?: string;
}

const SHOW = { ...toast, normal: toast };

/** Nothing comes of it: a question takes its place. */
export function dropOrderNotice(id: string): void {
  toast.dismiss(id);
}

/** A notice with the id of an earlier one takes its place. */
export function showOrderNotice({ tone, title, description }: OrderNotice, id?: string): void {
  SHOW[tone](title, {
    description,
    descriptionClassName: 'whitespace-pre-line',
    ...(id !== undefined && { id }),
  });
}
