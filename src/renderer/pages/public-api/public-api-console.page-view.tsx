import { ConsoleWorkbench } from './console/ConsoleWorkbench';

export default function PublicApiConsolePage() {
  return <ConsoleWorkbench />;
}
