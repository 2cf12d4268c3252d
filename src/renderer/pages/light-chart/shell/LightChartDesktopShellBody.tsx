import { type ReactNode, useEffect, useRef } from 'react';
import type { PanelImperativeHandle } from 'react-resizable-panels';
import { ResizableHandle, ResizablePanel, ResizablePanelGroup } from '@/ui/Resizable';
import { ActivitySidebar } from '../../../shared/activity-sidebar/ActivitySidebar';
import type { SidebarSection } from '../../../shared/activity-sidebar/sidebar-sections';
import { chartSettings, useChartSettings } from '../page-contract';
import { resolveExpandedSidebarContentWidth, resolvePanelSize, SIDEBAR_BOUNDS } from './sidebar-width';

interface Props {
  rightSections: readonly SidebarSection[];
  children: ReactNode;
}

const openSize = (): number => resolvePanelSize(chartSettings.getState().rightSidebarWidth);

/** The page with its tools beside it; these keep their width when the window changes its own. */
export function LightChartDesktopShellBody({ rightSections, children }: Props) {
  const stored = useChartSettings((state) => state.rightActiveSection);
  const setActive = useChartSettings((state) => state.setRightActiveSection);
  const active = rightSections.some(({ id }) => id === stored) ? stored : null;
  const isOpen = active !== null;
  const sidebar = useRef<PanelImperativeHandle>(null);

  useEffect(() => {
    if (isOpen) sidebar.current?.resize(openSize());
    else sidebar.current?.collapse();
  }, [isOpen]);

  /** Dragged shut, it is closed, and comes back as wide as it was. */
  const keepWidth = () => {
    if (!sidebar.current) return;
    if (sidebar.current.isCollapsed()) return setActive(null);
    const { inPixels } = sidebar.current.getSize();
    chartSettings.getState().setRightSidebarWidth(resolveExpandedSidebarContentWidth(inPixels));
  };
  return (
    <ResizablePanelGroup
      onLayoutChanged={(_layout, { isUserInteraction }) => isUserInteraction && keepWidth()}
    >
      <ResizablePanel minSize={320}>
        <main className="h-full overflow-hidden">{children}</main>
      </ResizablePanel>
      <ResizableHandle
        withHandle={isOpen}
        disabled={!isOpen}
        aria-label="侧栏的宽度"
        className={isOpen ? 'bg-border' : 'pointer-events-none w-0!'}
      />
      <ResizablePanel
        {...SIDEBAR_BOUNDS}
        panelRef={sidebar}
        collapsible
        defaultSize={isOpen ? openSize() : SIDEBAR_BOUNDS.collapsedSize}
        groupResizeBehavior="preserve-pixel-size"
        className="overflow-hidden"
      >
        <ActivitySidebar
          sections={rightSections}
          position="right"
          panelFlexible
          activeSection={active}
          onActiveSectionChange={setActive}
        />
      </ResizablePanel>
    </ResizablePanelGroup>
  );
}
