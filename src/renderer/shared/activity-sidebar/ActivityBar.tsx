/*
 * Draws a column of icon buttons for the sections and reports the id of the one pressed. It keeps
 * no state: the owner decides what a press means, such as closing the section that is already
 * open.
 */
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import type { SidebarSection } from './sidebar-sections';

interface Props {
  sections: readonly SidebarSection[];
  activeId: string | undefined;
  onChoose: (id: string) => void;
  /** Where the names appear. */
  tipSide: 'left' | 'right';
  className?: string;
}

/**
 * The buttons show nothing but an icon, so this name serves both as accessible label and as
 * tooltip. A title that is not a plain string can't be a label; the id then steps in unless a
 * tooltip is given.
 */
const getName = ({ id, title, tooltip }: SidebarSection) =>
  tooltip ?? (typeof title === 'string' ? title : id);

export const ActivityBar = ({ sections, activeId, onChoose, tipSide, className }: Props) => (
  <nav className={cn('flex w-12 shrink-0 flex-col', className)}>
    {sections.map((section) => {
      const { id, icon: Icon } = section;
      // A section without an icon gets no button here.
      if (!Icon) return null;
      const isActive = id === activeId;
      return (
        <Tooltip key={id}>
          <TooltipTrigger asChild>
            <button
              type="button"
              aria-label={getName(section)}
              aria-pressed={isActive}
              data-active={isActive}
              onClick={() => onChoose(id)}
              className="grid h-12 w-full place-items-center text-muted-foreground -outline-offset-2 hover:text-foreground data-[active=true]:bg-accent data-[active=true]:text-primary-ink"
            >
              <Icon size={28} className="size-7" />
            </button>
          </TooltipTrigger>
          <TooltipContent side={tipSide}>{getName(section)}</TooltipContent>
        </Tooltip>
      );
    })}
  </nav>
);
