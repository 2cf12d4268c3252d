import { PublicApiConsoleWorkbench } from './console/PublicApiConsoleWorkbench';

export default function TarvikPublicApiConsolePage() {
  return <PublicApiConsoleWorkbench />;
}
