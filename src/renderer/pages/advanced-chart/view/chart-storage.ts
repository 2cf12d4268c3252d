import { resolveLocalStorage, TradingViewStorageAdapter } from '../storage/storage-adapter';

/** One for all charts of the window: what is saved in one can be opened in another. */
export const chartStorage = new TradingViewStorageAdapter(resolveLocalStorage());
