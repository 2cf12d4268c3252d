import { createWidgetMemory, useWidgetMemory } from '../../ground/desk/tabs/widget-memory';

const manualPrices = createWidgetMemory<number | undefined>('manual-price', undefined);
const emptiedVolumes = createWidgetMemory('emptied-volume', false);

/** The price that the user has set for a ladder's contract; without one the orders take the market's. */
export const useManualPrice = (widgetId: string, instrumentId: string) =>
  useWidgetMemory(manualPrices, widgetId, instrumentId);

/** Whether the number of lots has been deleted: the one that stood there before must not be sent. */
export const useEmptiedVolume = (widgetId: string) => useWidgetMemory(emptiedVolumes, widgetId);
