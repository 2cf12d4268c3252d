/*
 * Joins the icon bar with the panel of the active section and holds which section is active and
 * which child parts are expanded. Either state can be taken over by the caller; changes are then
 * reported and not stored. A section with children is shown as a stack of parts, any other as a
 * single panel.
 */
import { type ReactNode, useState } from 'react';
import { cn } from '@/ui/cn';
import { ActivityBar } from './ActivityBar';
import { SectionPanel } from './SectionPanel';
import { SectionStack } from './SectionStack';
import { inOrder, type SidebarSection } from './sidebar-sections';

interface Props {
  sections: readonly SidebarSection[];
  position?: 'left' | 'right';
  /** Of the panel, in pixels. */
  width?: number;
  /** The panel takes all the room beside the bar. */
  panelFlexible?: boolean;
  className?: string;
  /** Given, they belong to the caller: the sidebar only asks for changes. */
  activeSection?: string | null;
  onActiveSectionChange?: (id: string | null) => void;
  expandedSections?: readonly string[];
  onExpandedSectionsChange?: (ids: string[]) => void;
}

/**
 * A child counts as expanded unless it says false outright. The result is one flat list for all
 * sections, so child ids must be unique across the sidebar.
 */
const listExpanded = (sections: readonly SidebarSection[]) =>
  sections.flatMap(({ children = [] }) =>
    children.filter(({ defaultExpanded }) => defaultExpanded !== false).map(({ id }) => id),
  );

/** Tools beside a page: a bar of icons, and the panel of the one that is open. */
export function ActivitySidebar({ sections, position = 'left', width = 320, ...props }: Props) {
  const [ownActive, setOwnActive] = useState<string | null>(null);
  // The defaults are read at the first render only. A child that turns up later starts collapsed.
  const [ownExpanded, setOwnExpanded] = useState(() => listExpanded(sections));
  // Null from the caller is a real value, meaning that nothing is open. A `??` would fall back to
  // the own state here, so the test is for undefined.
  const activeId = props.activeSection === undefined ? ownActive : props.activeSection;
  const expanded = props.expandedSections ?? ownExpanded;
  const shown = inOrder(sections);
  // An id that matches no section leaves the panel closed and no button pressed.
  const active = shown.find(({ id }) => id === activeId);

  const open = (id: string | null) => {
    if (props.activeSection === undefined) setOwnActive(id);
    props.onActiveSectionChange?.(id);
  };
  const toggle = (id: string) => {
    const next = expanded.includes(id) ? expanded.filter((other) => other !== id) : [...expanded, id];
    if (!props.expandedSections) setOwnExpanded(next);
    props.onExpandedSectionsChange?.(next);
  };

  const isLeft = position === 'left';
  const border = isLeft ? 'border-r' : 'border-l';
  const close = () => open(null);
  let panel: ReactNode = null;
  if (active) {
    panel = (
      <div
        className={cn('flex min-h-0 min-w-0 flex-col bg-card', border, props.panelFlexible && 'flex-1')}
        style={props.panelFlexible ? undefined : { width }}
      >
        {active.children ? (
          <SectionStack
            key={active.id}
            sections={active.children}
            expanded={expanded}
            onToggle={toggle}
            onClose={close}
          />
        ) : (
          <SectionPanel key={active.id} section={active} onClose={close} />
        )}
      </div>
    );
  }
  return (
    <aside
      className={cn(
        'flex h-full min-h-0 shrink-0',
        !isLeft && 'flex-row-reverse',
        props.panelFlexible && 'w-full',
        props.className,
      )}
    >
      <ActivityBar
        className={border}
        sections={shown}
        activeId={active?.id}
        tipSide={isLeft ? 'right' : 'left'}
        onChoose={(id) => open(id === active?.id ? null : id)}
      />
      {panel}
    </aside>
  );
}
