/*
 * Puts together the title bar, the foldable explanation and the market figures. The mobile flag
 * decides where the figures stand: in the bar as one line, or below the explanation as a grid,
 * never in both places.
 */
import type { ReactNode } from 'react';
import { Explanation } from './Explanation';
import { HeaderRefresh } from './HeaderRefresh';
import { HeaderStats } from './HeaderStats';
import { MobileTicker } from './MobileTicker';

interface Props {
  center: ReactNode;
  leading?: ReactNode;
  mobile?: boolean;
}

export const OiPanoramaHeader = ({ center, leading, mobile = false }: Props) => (
  <>
    <header className="flex h-10 shrink-0 items-center gap-3 border-b bg-card px-3">
      {leading}
      <h1 className="shrink-0 text-sm font-semibold">价仓四象限</h1>
      <div className="min-w-0 flex-1">{!mobile && <HeaderStats />}</div>
      {center}
      <HeaderRefresh />
    </header>
    <Explanation />
    {mobile && <MobileTicker />}
  </>
);
