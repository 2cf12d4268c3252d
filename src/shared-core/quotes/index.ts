export { isOptionGreekFullyValid, type OptionGreekPoint } from './greek-point';
export {
  type DataviewMessage,
  mapOptionGreeksMessageToQuoteDto,
  mergeDataviewIntoMarketDto,
  mergeLastPricesIntoMarketDto,
  mergeOptionGreeksIntoMarketDto,
  type OptionGreeksMessage,
} from './live-merges';
export {
  type LiveMarketDto,
  normalizeOptionChainContracts,
  type OptionQuoteDto,
  type OptionSeriesDto,
  type StrikeDto,
  type UnderlyingDto,
} from './market-dto';
export {
  DEFAULT_OPTIONCHAIN_CALL_COLUMNS,
  getDefaultOptionChainColumnConfig,
  normalizeOptionChainColumnConfig,
  type OptionChainColumn,
  type OptionChainColumnConfig,
  toCallMirroredOptionChainColumnConfig,
  toPutMirroredOptionChainColumnConfig,
} from './option-chain-columns';
export {
  formatOptionQuoteColumn,
  formatUnderlyingQuotePrice,
  isTradableOptionQuotePrice,
  isValidCtpOpenInterest,
  isValidCtpPreOpenInterest,
  mapOptionQuoteDtoToQuoteData,
  OPTION_QUOTE_PRICE_KEYS,
  type OptionQuoteData,
} from './quote-data';
