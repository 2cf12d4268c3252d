export { DEFAULT_PRODUCT_UND, pickDefaultProduct } from './default-product';
export { DTE_RANGE, EMPTY_RANGE_VALUE } from './flow-filters';
export {
  formatMaxUploadSize,
  getImageUploadFileError,
  type ImageUploadOptions,
  type ImageUploadResult,
  MAX_IMAGE_UPLOAD_SIZE_BYTES,
  parseImageUploadFile,
} from './image-upload';
export {
  buildGexLensPath,
  buildLightChartPath,
  getMarketLightChartHref,
  MARKET_VIEW_PARAM,
  type MarketContentView,
  marketContentViewFromSearch,
  withMarketContentView,
} from './page-paths';
