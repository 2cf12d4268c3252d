export { benchDayReplay, benchOneMoreReport } from './busy-day';
export { benchCatalogue } from './catalogue';
export { benchQuotes } from './quotes';
export { benchWindowLoad } from './window-load';
