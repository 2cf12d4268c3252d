import { getSearchTokens } from '@/shared-core/products/product-search';

/**
 * Spells the names in pinyin while the window has nothing else to do; the first search would have to wait for it.
 * Returns the end of it.
 */
export function prepareSearch(names: Iterable<string>): () => void {
  const rest = [...names];
  let request = 0;
  const goOn = (deadline: IdleDeadline) => {
    while (rest.length > 0 && deadline.timeRemaining() > 1) getSearchTokens(rest.pop() ?? '');
    if (rest.length > 0) request = requestIdleCallback(goOn);
  };
  request = requestIdleCallback(goOn);
  return () => cancelIdleCallback(request);
}
