/*
 * Chooses by the address: without a segment after the page's path the redirect finds a product,
 * otherwise the segment is the product code.
 */
import { usePathname } from '../../ground/navigation/navigation';
import { pathSegmentAfterPrefix } from '../../ground/navigation/watchlist-paths';
import { FutureAnalysisPage } from './FutureAnalysisPage';
import { FutureAnalysisRedirect } from './FutureAnalysisRedirect';
import page from './future-analysis.page';

export default function FutureAnalysisTarvikPage() {
  const code = pathSegmentAfterPrefix(usePathname(), page.path);
  return code === null ? <FutureAnalysisRedirect /> : <FutureAnalysisPage code={code} />;
}
