export {
  getOptionChainExpirationAriaLabel,
  resolveExpandedExpiration,
  resolveOptionChainDefaultExpiration,
  toggleOptionChainExpiration,
} from './expiration-sections';
export {
  applyOptionChainMenuConfigChange,
  BASE_OPTION_CHAIN_CALL_COLUMNS,
  getOptionChainColumnOrder,
  getOptionChainCustomizeColumnItems,
  getOptionChainHiddenColumnIds,
  getOptionChainMenuColumnState,
  type OptionChainColumnOptions,
  POSITION_COLUMN,
  resolveCallAndPutColumns,
  resolveOptionChainVisibleColumns,
  TARVIK_OPTION_CHAIN_CALL_COLUMNS,
} from './option-chain-columns';
