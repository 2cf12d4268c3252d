/*
 * Puts the choice between options and futures, and between calls and puts, above the rankings of a
 * month. Both choices are state kept here and go down to `MonthRankings` together with the look,
 * which passes through unchanged. Without the tab bar nothing can change them, so they stay at
 * options and calls, or at futures where the mode allows only these.
 */
import { useState } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { Tabs, TabsList, TabsTrigger } from '@/ui/Tabs';
import { ToggleGroup, ToggleGroupItem } from '@/ui/ToggleGroup';
import { type Direction, MonthRankings, type RankedKind, type RankingsLook } from './MonthRankings';

interface Props extends RankingsLook {
  activeProfile: ProductProfile;
  activeExpiration?: string | undefined;
  mode?: 'all' | 'future-only';
  showTabBar?: boolean;
}

/** Which exchange members hold the futures of a month, or its calls and puts. */
export function PositionSidebar({
  activeProfile,
  activeExpiration,
  mode = 'all',
  showTabBar = true,
  ...look
}: Props) {
  const [tab, setTab] = useState<RankedKind>('option');
  const [direction, setDirection] = useState<Direction>('C');
  // Derived and not stored, so that the tab chosen earlier is back when the mode returns to "all".
  const kind = mode === 'all' ? tab : 'future';
  // An empty value from the toggle group is ignored, so that one direction stays chosen.
  return (
    <div className="h-full overflow-y-auto">
      {showTabBar && (
        <div className="sticky top-0 z-10 flex items-center justify-between gap-2 border-b bg-card px-2 py-1">
          <Tabs value={kind} onValueChange={(next) => setTab(next as RankedKind)}>
            <TabsList>
              {mode === 'all' && <TabsTrigger value="option">期权</TabsTrigger>}
              <TabsTrigger value="future">期货</TabsTrigger>
            </TabsList>
          </Tabs>
          {kind === 'option' && (
            <ToggleGroup
              type="single"
              aria-label="期权方向"
              value={direction}
              onValueChange={(next) => next && setDirection(next as Direction)}
            >
              <ToggleGroupItem value="C">Call</ToggleGroupItem>
              <ToggleGroupItem value="P">Put</ToggleGroupItem>
            </ToggleGroup>
          )}
        </div>
      )}
      <MonthRankings
        {...look}
        kind={kind}
        direction={direction}
        profile={activeProfile}
        expiration={activeExpiration}
      />
    </div>
  );
}
