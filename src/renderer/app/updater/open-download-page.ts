import { getServiceSettings } from '@/bridge';
import { getElectronAPI } from '../../ground/window/desktop-bridge';

/** Opens the product's download page in the user's browser, without waiting for it. */
export function openTarvikDownloadPage() {
  const { downloadPageUrl } = getServiceSettings();
  if (downloadPageUrl)
    getElectronAPI()
      ?.openExternalUrl(downloadPageUrl)
      .catch(() => {});
}
