/*
 * Gives the workbench the full height of the page.
 */
import { OiPanoramaWorkbench } from './OiPanoramaWorkbench';

export default function TarvikOiPanoramaPage() {
  return (
    <main className="h-full">
      <OiPanoramaWorkbench />
    </main>
  );
}
