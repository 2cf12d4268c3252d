import { cn } from '@/ui/cn';
import { findWidgetFacts } from '../../../ground/desk/catalogue/widget-catalogue';
import { getActiveMember } from '../../../ground/desk/tabs/widget-members';
import { WORKSPACE_GRID, type WorkspaceItem } from '../../../ground/desk/tabs/workspace-tab';
import { SvgPreview } from './SvgPreview';

/** Between two cells, in percent of the whole. */
const GAP = 1.5;

const cellSize = (cells: number) => (100 - GAP * (cells - 1)) / cells;
const start = (cell: number, cells: number) => `${cell * (cellSize(cells) + GAP)}%`;
const extent = (count: number, cells: number) => `${count * cellSize(cells) + (count - 1) * GAP}%`;

interface Props {
  widgets: readonly WorkspaceItem[];
  className?: string;
}

/** A whole tab in small: every widget's picture at its place. */
export const SvgGroupPreview = ({ widgets, className }: Props) => (
  <span aria-hidden="true" className={cn('relative block aspect-video w-full', className)}>
    {widgets.map((item) => {
      const preview = findWidgetFacts(getActiveMember(item).type)?.preview;
      const { x, y, w, h } = item.layout;
      const { column, row } = WORKSPACE_GRID;
      return (
        preview && (
          <span
            key={item.id}
            className="absolute overflow-hidden rounded-xs border bg-card"
            style={{
              left: start(x, column),
              top: start(y, row),
              width: extent(w, column),
              height: extent(h, row),
            }}
          >
            <SvgPreview name={preview} />
          </span>
        )
      );
    })}
  </span>
);
