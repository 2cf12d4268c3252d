import { useEffect, useRef } from 'react';
import { useNavigation, usePathname, useSearchParams } from '../../ground/navigation/navigation';
import {
  type MarketContentView,
  marketContentViewFromSearch,
  withMarketContentView,
} from '../../ground/navigation/page-paths';
import { useMarketSettings } from './settings';

/** The address says which view is shown, and the page remembers it. */
export function useContentView() {
  const { replace } = useNavigation();
  const pathname = usePathname();
  const search = useSearchParams().toString();
  const stored = useMarketSettings((settings) => settings.contentView);
  const setContentView = useMarketSettings((settings) => settings.setContentView);
  const named = marketContentViewFromSearch(search);
  useEffect(() => {
    if (named) setContentView(named);
  }, [named, setContentView]);

  const contentView = named ?? stored;
  const changeContentView = (view: MarketContentView) => {
    if (view !== contentView) replace(pathname + withMarketContentView(search, view));
  };
  return { contentView, changeContentView };
}

export const PANORAMA_ID = 'market-panorama';

const scrollToPanorama = () =>
  document.getElementById(PANORAMA_ID)?.scrollIntoView({ behavior: 'smooth', block: 'start' });

/** Shows the panorama, and brings it into view once it is there. */
export function useOpenPanorama(
  contentView: MarketContentView,
  onContentViewChange: (view: MarketContentView) => void,
): () => void {
  const pending = useRef(false);
  useEffect(() => {
    if (contentView !== 'panorama' || !pending.current) return;
    pending.current = false;
    scrollToPanorama();
  }, [contentView]);
  return () => {
    if (contentView === 'panorama') return scrollToPanorama();
    pending.current = true;
    onContentViewChange('panorama');
  };
}
