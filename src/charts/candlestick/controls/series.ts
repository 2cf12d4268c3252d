import type { ChartSymbol, Period } from '../bar';
import type { DataLoader } from '../store/data-loader';
import type { StoreImp } from '../store/store';

type SeriesControlsNeeds = {
  store: Pick<
    StoreImp,
    'getSymbol' | 'setSymbol' | 'getPeriod' | 'setPeriod' | 'setDataLoader' | 'resetData' | 'getDataList'
  >;
  resetYAxes: () => void;
};

/** What a chart shows. Axes scaled by hand follow the bars again with others. */
export function createSeriesControls({ store, resetYAxes }: SeriesControlsNeeds) {
  return {
    /** A new record loads anew, whatever is in it. */
    setSymbol(symbol: Partial<ChartSymbol> & { ticker: string }): void {
      if (symbol === store.getSymbol()) return;
      resetYAxes();
      store.setSymbol(symbol);
    },

    getPeriod: store.getPeriod,
    setPeriod(period: Period): void {
      if (period === store.getPeriod()) return;
      resetYAxes();
      store.setPeriod(period);
    },

    setDataLoader(loader: DataLoader): void {
      resetYAxes();
      store.setDataLoader(loader);
    },

    resetData: store.resetData,
    getDataList: store.getDataList,
  };
}
