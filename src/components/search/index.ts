export { type AdjacentNavApi, publishAdjacentNav, useAdjacentNavApi } from './adjacent-navigation';
export { findDocItem } from './find-doc-item';
export {
  appendSection,
  CATALOG_MODES,
  isSelectableListRow,
  OMNISEARCH_MODES,
  PROFILE_ROW_ESTIMATE_DESKTOP,
  PROFILE_ROW_ESTIMATE_MOBILE,
  RESULT_ROW_GAP_PX,
  RESULT_ROW_OVERSCAN,
  SECTION_LABELS,
  SECTION_ROW_ESTIMATE,
  type SectionId,
  type SectionRow,
  TOOL_ROW_ESTIMATE_DESKTOP,
  TOOL_ROW_ESTIMATE_MOBILE,
  WATCH_ROW_ESTIMATE_DESKTOP,
  WATCH_ROW_ESTIMATE_MOBILE,
} from './result-rows';
export {
  type DocSearchScope,
  getDocSearchScope,
  getResultExpiration,
  isDocResult,
  matchesDocTerm,
  SCOPES,
  type SearchableDoc,
  type SearchScopeId,
} from './scopes';
export {
  HandlerContext,
  RegistrationContext,
  type SymbolFilterWatchlist,
  SymbolFilterWatchlistContext,
  type SymbolSelectHandler,
  type SymbolSelection,
  useDesktopSymbolSelectHandler,
  useSymbolFilterWatchlist,
} from './symbol-channels';
export {
  buildWatchLabel,
  getDefaultExpiration,
  isFrontExp,
  resolveWatchSymbolId,
  toWatchlistTarget,
  type WatchlistTarget,
  type WatchMode,
} from './watch-identity';
