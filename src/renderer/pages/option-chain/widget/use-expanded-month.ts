import { createWidgetMemory, useWidgetMemory } from '../../../ground/desk/tabs/widget-memory';

const openMonths = createWidgetMemory<string | null>('open-month', null, (month) => month);

/** The month of a product that the user has opened. */
export function useExpandedMonth(widgetId: string, productUnd: string) {
  const [expiration, expand] = useWidgetMemory(openMonths, widgetId, productUnd);
  return [expiration === null ? null : { productUnd, expiration }, expand] as const;
}
