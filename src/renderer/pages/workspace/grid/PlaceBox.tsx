import { cn } from '@/ui/cn';
import { frameStyle } from './cell-pixels';
import type { CellRect } from './placement/cells';
import type { PlacementPlan } from './placement/placement-types';

interface Props {
  place: CellRect;
  /** A widget that is there already and has to make room. */
  isDisplaced?: boolean;
}

/** Shows where a frame would be. */
export const PlaceBox = ({ place, isDisplaced = false }: Props) => (
  <div
    aria-hidden="true"
    className={cn(
      'pointer-events-none absolute z-10 rounded-md border-2 border-dashed',
      isDisplaced ? 'border-destructive bg-destructive/8' : 'border-primary bg-primary/12',
    )}
    style={frameStyle(place)}
  />
);

export const PlacementBoxes = ({ newLayout, resizedLayouts }: PlacementPlan) => (
  <>
    {resizedLayouts.map((place) => (
      <PlaceBox key={place.id} place={place} isDisplaced />
    ))}
    <PlaceBox place={newLayout} />
  </>
);
