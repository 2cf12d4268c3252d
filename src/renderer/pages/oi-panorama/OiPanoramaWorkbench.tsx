/*
 * Lays out the panorama in one of two ways: a single shell for small screens, or the chart with
 * its playback beside a resizable side panel. Both are wrapped in OiPanoramaSession, which renders
 * them once the data is there. The view tabs go into the shell on small screens and into the
 * session's header otherwise.
 */
import { ResizableHandle, ResizablePanel, ResizablePanelGroup } from '@/ui/Resizable';
import { OiPanoramaChart } from './chart/OiPanoramaChart';
import { OiPanoramaHeader } from './header/OiPanoramaHeader';
import { WorkbenchViewTabs } from './header/WorkbenchViewTabs';
import { OiPanoramaMobileShell } from './OiPanoramaMobileShell';
import { OiPanoramaPlayback } from './OiPanoramaPlayback';
import { OiPanoramaSession } from './OiPanoramaSession';
import { WorkbenchSidePanel } from './panel/WorkbenchSidePanel';

interface Props {
  isMobile?: boolean;
  /** Leaves the layout for small screens. */
  onExit?: () => void;
}

/**
 * Both branches have OiPanoramaSession at the root, so React keeps it when isMobile changes: the
 * store is not reset, though the layout inside is mounted anew.
 */
export const OiPanoramaWorkbench = ({ isMobile = false, onExit }: Props) =>
  isMobile ? (
    <OiPanoramaSession>
      <OiPanoramaMobileShell headerCenter={<WorkbenchViewTabs />} onExit={onExit} />
    </OiPanoramaSession>
  ) : (
    <OiPanoramaSession header={<OiPanoramaHeader center={<WorkbenchViewTabs />} />}>
      <ResizablePanelGroup className="min-h-0 flex-1">
        <ResizablePanel minSize="400px" className="flex flex-col">
          <div className="min-h-0 flex-1">
            <OiPanoramaChart density="desktop" />
          </div>
          <OiPanoramaPlayback />
        </ResizablePanel>
        <ResizableHandle withHandle aria-label="列表的宽度" className="bg-border" />
        <ResizablePanel
          defaultSize="400px"
          minSize="320px"
          maxSize="600px"
          groupResizeBehavior="preserve-pixel-size"
        >
          <WorkbenchSidePanel />
        </ResizablePanel>
      </ResizablePanelGroup>
    </OiPanoramaSession>
  );
