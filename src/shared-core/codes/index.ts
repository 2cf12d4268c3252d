export {
  type CompositeCode,
  generateOptionSymbol,
  parseCompositeCode,
  toNativeExpiryCode,
} from './composite-code';
export {
  isLikelyOptionInstrumentId,
  type OptionInstrumentParts,
  type OptionSelection,
  type OptionSelectionProfile,
  parseOptionInstrumentParts,
  resolveOptionSelectionContractCode,
} from './contract-codes';
export {
  calculateDTE,
  calculateRemainingDays,
  calculateTimeRemaining,
  DEFAULT_EXPIRATION_HOUR,
  expiryInstant,
  formatRankingDTE,
} from './days-to-expiry';
export {
  buildExpirationOptions,
  type CatalogueExpiry,
  type ExpirationOption,
  expiryMonthCodeCandidates,
  formatMMDD,
  formatYYMM,
  formatYYYYMM,
  isSameExpiryMonth,
  normalizeExpirationString,
  toChartYYMM,
} from './expiry';
export {
  convertOrderItemsToInstruments,
  type EtfInstrument,
  type FutureInstrument,
  getKeyFromType,
  type InstrumentItem,
  type InstrumentRequestEntry,
  instrumentKey,
  isFuture,
  isOption,
  type OptionInstrument,
  type OptionInstrumentCode,
  type ParsedInstrument,
  parseETF,
  parseFuture,
  parseInstrument,
  parseOption,
  parseOptionInstrumentString,
} from './instruments';
export type { OptionInfo, OptionRight } from './option-contract';
export * as OptionContractUtils from './option-contract';
export {
  extractProductUndFromSymbol,
  getCtpProductId,
  getProductFromInstrument,
  normalizeOptionProductCode,
  toOptionProductCode,
  toUnderlyingProductCode,
} from './product-codes';
export {
  buildDataviewUnderlyingSymbol,
  getSymbolId,
  type ProductMonth,
  parseHostProductKey,
  parseProductExpirationSymbol,
} from './product-month';
