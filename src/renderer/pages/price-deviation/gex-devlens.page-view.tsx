import { trackGexDevlensPageViewed, useProductPageViewed } from '../../ground/session/page-events';
import { DevlensWorkbench } from './DevlensWorkbench';

export default function TarvikDevlensPage() {
  useProductPageViewed(trackGexDevlensPageViewed);
  return <DevlensWorkbench />;
}
