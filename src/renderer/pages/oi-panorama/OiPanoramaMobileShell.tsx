import { XIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { Button } from '@/ui/Button';
import { OiPanoramaChart } from './chart/OiPanoramaChart';
import { OiPanoramaHeader } from './header/OiPanoramaHeader';
import { OiPanoramaPlayback } from './OiPanoramaPlayback';

/** The chart alone, for a small screen. */
export const OiPanoramaMobileShell = (props: { headerCenter: ReactNode; onExit?: () => void }) => (
  <>
    <OiPanoramaHeader
      mobile
      center={props.headerCenter}
      leading={
        <Button variant="ghost" size="icon-xs" aria-label="退出全屏" title="退出全屏" onClick={props.onExit}>
          <XIcon />
        </Button>
      }
    />
    <div className="min-h-0 flex-1">
      <OiPanoramaChart density="mobile" />
    </div>
    <div className="pb-[env(safe-area-inset-bottom)]">
      <OiPanoramaPlayback />
    </div>
  </>
);
