/*
 * Stacks the parts of a section in one column, where the open ones share the height left over by
 * the headers. Which parts are open comes from the owner, while the shares are kept here. A drag
 * or an arrow key on a handle reports a fraction of the column's height, from which new ratios are
 * worked out and then applied as flex growth.
 */
import { ChevronDownIcon } from 'lucide-react';
import { Fragment, type PointerEvent, useRef, useState } from 'react';
import { cn } from '@/ui/cn';
import { pointIn } from '@/ui/page-scale';
import { SidebarHeaderActionsHostProvider } from '../../ground/navigation/sidebar-header-actions';
import { ClosePanelButton } from './SectionPanel';
import {
  inOrder,
  moveBoundary,
  normalizeRatios,
  type SectionRatios,
  type SidebarChild,
} from './sidebar-sections';

interface Props {
  sections: readonly SidebarChild[];
  expanded: readonly string[];
  onToggle: (id: string) => void;
  onClose: () => void;
}

/**
 * Several parts share the panel, so their contents are told that there is no header place for
 * their controls. One constant object keeps the context value from changing between renders.
 */
const NO_ACTIONS_HOST = { available: false, host: null };

/** Parts of a panel above each other. Between two that are open the boundary can be dragged. */
export function SectionStack({ sections, expanded, onToggle, onClose }: Props) {
  const column = useRef<HTMLDivElement>(null);
  // Updated from the previous value below, so that several moves before the next render add up and
  // none is lost.
  const [ratios, setRatios] = useState<SectionRatios>({});
  const shown = inOrder(sections);
  // The owner's list can hold ids from other sections of the sidebar; filtering the own parts
  // drops those and keeps the order on the screen.
  const open = shown.filter(({ id }) => expanded.includes(id)).map(({ id }) => id);
  const shares = normalizeRatios(ratios, open);
  // Accepts undefined because the last part has no neighbour, and narrows the type so that
  // `next.id` can be used for the handle.
  const isOpen = (section: SidebarChild | undefined): section is SidebarChild =>
    section !== undefined && open.includes(section.id);
  return (
    <SidebarHeaderActionsHostProvider value={NO_ACTIONS_HOST}>
      <div ref={column} className="flex min-h-0 flex-1 flex-col">
        {shown.map((section, index) => {
          // A handle needs two direct neighbours that are both open. With the first and third part
          // open and the second collapsed there is none.
          const next = shown[index + 1];
          return (
            <Fragment key={section.id}>
              <section
                className="flex min-h-0 flex-col"
                style={isOpen(section) ? { flexGrow: shares[section.id], flexBasis: 0 } : undefined}
              >
                <ChildHeader
                  section={section}
                  isOpen={isOpen(section)}
                  onToggle={onToggle}
                  onClose={index === 0 ? onClose : undefined}
                />
                {isOpen(section) && <div className="min-h-0 flex-1 overflow-y-auto">{section.content}</div>}
              </section>
              {isOpen(section) && isOpen(next) && (
                <ResizeHandle
                  column={column}
                  onMove={(part) =>
                    setRatios((last) => moveBoundary(last, open, [section.id, next.id], part))
                  }
                />
              )}
            </Fragment>
          );
        })}
      </div>
    </SidebarHeaderActionsHostProvider>
  );
}

interface HeaderProps extends Pick<Props, 'onToggle'> {
  section: SidebarChild;
  isOpen: boolean;
  /**
   * Passed to the topmost part alone, since the panel has no header of its own to hold the button.
   */
  onClose?: () => void;
}

function ChildHeader({ section, isOpen, onToggle, onClose }: HeaderProps) {
  // A part that is not collapsible gets a plain header without a button. Whether its content shows
  // still depends on the expanded list.
  const { id, title, icon: Icon, actions, collapsible = true } = section;
  const name = (
    <>
      {collapsible && (
        <ChevronDownIcon
          aria-hidden="true"
          className={cn('size-3.5 transition-transform duration-200', !isOpen && '-rotate-90')}
        />
      )}
      {Icon && <Icon size={14} className="size-3.5" />}
      <span className="truncate font-semibold">{title}</span>
    </>
  );
  return (
    <header className="flex h-7 shrink-0 items-center gap-1 border-b bg-muted pr-1">
      {collapsible ? (
        <button
          type="button"
          aria-expanded={isOpen}
          className="flex h-full min-w-0 flex-1 items-center gap-1 px-2 -outline-offset-2"
          onClick={() => onToggle(id)}
        >
          {name}
        </button>
      ) : (
        <div className="flex min-w-0 flex-1 items-center gap-1 px-2">{name}</div>
      )}
      {actions}
      {onClose && <ClosePanelButton onClose={onClose} />}
    </header>
  );
}

interface HandleProps {
  column: React.RefObject<HTMLElement | null>;
  /** Hears by which part of the column the boundary has moved down. */
  onMove: (part: number) => void;
}

function ResizeHandle({ column, onMove }: HandleProps) {
  // The pointer's last height within the column, undefined while nothing is dragged. Moves that
  // merely pass over the handle are ignored that way.
  const last = useRef<number>(undefined);
  // Reports the step since the last event, not since the start of the drag, so the position must
  // be stored again after each report. In a column 400 px high, a move from 120 to 140 reports
  // 0.05. The column serves as reference because the handle itself moves along.
  const follow = (event: PointerEvent) => {
    const height = column.current?.offsetHeight ?? 0;
    if (last.current === undefined || !column.current || height <= 0) return;
    const { y } = pointIn(column.current, event);
    onMove((y - last.current) / height);
    last.current = y;
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: a rule between texts is something else
    <div
      role="separator"
      aria-orientation="horizontal"
      aria-valuenow={50}
      tabIndex={0}
      className="group relative -my-0.75 flex h-1.5 shrink-0 cursor-row-resize touch-none items-center justify-center"
      onPointerDown={(event) => {
        // Keeps the press from starting a text selection. The capture then sends the moves here
        // even when the pointer leaves the narrow handle.
        event.preventDefault();
        event.currentTarget.setPointerCapture(event.pointerId);
        last.current = column.current ? pointIn(column.current, event).y : undefined;
      }}
      onPointerMove={follow}
      onLostPointerCapture={() => {
        // Capture is lost on release as well as on cancellation, so this one place ends every
        // drag.
        last.current = undefined;
      }}
      onKeyDown={({ key }) => {
        // Gives the keyboard the same control in steps of a twentieth of the column; up is
        // negative, as with the pointer.
        if (key === 'ArrowUp') onMove(-0.05);
        if (key === 'ArrowDown') onMove(0.05);
      }}
    >
      <span className="h-0.75 w-6 rounded-full bg-muted-foreground opacity-0 group-hover:opacity-100 group-active:opacity-100" />
    </div>
  );
}
