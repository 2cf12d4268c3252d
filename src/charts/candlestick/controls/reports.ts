import type { Crosshair } from '../bar';
import { PaneIdConstants } from '../constants';
import type { StoreImp } from '../store/store';

type ReportsNeeds = { store: Pick<StoreImp, 'subscribeAction' | 'unsubscribeAction' | 'setCrosshair'> };

/** What a chart reports to pages, and the crosshair that they may move. */
export function createReports({ store }: ReportsNeeds) {
  return {
    subscribeAction: store.subscribeAction,
    unsubscribeAction: store.unsubscribeAction,

    /** Moves the crosshair from outside; its subscribers are not told. */
    executeAction(type: 'onCrosshairChange', data?: Crosshair): void {
      if (type !== 'onCrosshairChange') return;
      store.setCrosshair(data && { paneId: PaneIdConstants.CANDLE, ...data }, { notExecuteAction: true });
    },
  };
}
