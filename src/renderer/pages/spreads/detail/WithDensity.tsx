import type { ReactNode } from 'react';
import { useElementSize } from '@/components/use-element-size';
import type { OverlayDensity } from '../../../shared/spread-matrix/views/chart/year-lines';

/** Narrower than this, the small type of the wide drawing could not be read. */
const SHEET_WIDTH = 800;

/** Picks the drawing of the years that can be read in the room that there is. */
export function WithDensity({ children }: { children: (density: OverlayDensity) => ReactNode }) {
  const [box, size] = useElementSize<HTMLDivElement>();
  return (
    <div ref={box} className="@container">
      {size && children(size.width >= SHEET_WIDTH ? 'sheet' : 'sidebar')}
    </div>
  );
}
