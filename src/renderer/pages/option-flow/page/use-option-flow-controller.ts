/*
 * Runs the shown and the waiting alerts through the same filter and decides when the waiting ones
 * are let in. The user's own scrolling pauses the feed; a flush, a changed filter or being at the
 * top releases it.
 */
import { useEffect, useEffectEvent, useMemo, useRef } from 'react';
import { useOptionFlowData } from '../alerts/use-option-flow-data';
import type { useOptionFlowFilters } from './use-option-flow-filters';
import { useOptionFlowScroll } from './use-option-flow-scroll';

type Filter = Pick<ReturnType<typeof useOptionFlowFilters>, 'filterAlerts' | 'filterKey'>;

/** Joins the live list with its filters and with the place up to which the user has scrolled. */
export function useOptionFlowController({ filterAlerts, filterKey }: Filter) {
  const { data, bufferItems, feed, ...list } = useOptionFlowData();
  const { isAtTop, scrollToTop, tableContainerRef } = useOptionFlowScroll(() => feed.pause());

  const displayData = useMemo(() => filterAlerts(data), [filterAlerts, data]);
  const visiblePendingCount = useMemo(() => filterAlerts(bufferItems).length, [filterAlerts, bufferItems]);

  function handleFlush(): void {
    feed.flushBuffer();
    scrollToTop();
  }
  const showAnew = useEffectEvent(handleFlush);
  const shownFilter = useRef(filterKey);
  useEffect(() => {
    // The ref starts with the current key, so mounting flushes nothing; only a later change does.
    if (shownFilter.current === filterKey) return;
    shownFilter.current = filterKey;
    showAnew();
  }, [filterKey]);

  useEffect(() => {
    // Counts only alerts that pass the filter: with 4 waiting and none of them visible, the buffer
    // is left alone.
    if (isAtTop && visiblePendingCount > 0) feed.flushBuffer();
  }, [feed, isAtTop, visiblePendingCount]);

  return {
    ...list,
    sourceData: data,
    displayData,
    visiblePendingCount,
    isAtTop,
    scrollToTop,
    tableContainerRef,
    handleFlush,
  };
}
