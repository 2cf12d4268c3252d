/*
 * Reports that the page was viewed and shows the workbench, which holds the actual content.
 */
import { trackGexTimeValuePageViewed, useProductPageViewed } from '../../ground/session/page-events';
import { OptionTimeValueWorkbench } from './OptionTimeValueWorkbench';

export default function TarvikOptionTimeValuePage() {
  useProductPageViewed(trackGexTimeValuePageViewed);
  return <OptionTimeValueWorkbench />;
}
