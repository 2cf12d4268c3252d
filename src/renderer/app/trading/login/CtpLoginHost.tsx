import { lazy, Suspense, useEffect, useRef, useState } from 'react';
import { usePathname } from '../../../ground/navigation/navigation';
import { ctpFlowCoordinator } from '../../../shared/trading/flow/ctp-flow-coordinator';

const CtpLoginDialog = lazy(async () => ({ default: (await import('./CtpLoginDialog')).CtpLoginDialog }));

/** Shows the trading login to whoever asks for it, on the page where it was asked for. */
export function CtpLoginHost() {
  const pathname = usePathname();
  const latestPathname = useRef(pathname);
  const [openedOn, setOpenedOn] = useState<string>();
  /** Each fresh request gets a dialog of its own; there is none before the first. */
  const [generation, setGeneration] = useState(0);

  useEffect(() => {
    latestPathname.current = pathname;
  }, [pathname]);
  useEffect(
    () =>
      ctpFlowCoordinator.bind(({ fresh }) => {
        setGeneration((count) => (fresh || count === 0 ? count + 1 : count));
        setOpenedOn(latestPathname.current);
      }),
    [],
  );
  // Whoever goes elsewhere has no use for the login any more.
  if (openedOn !== undefined && openedOn !== pathname) setOpenedOn(undefined);

  if (generation === 0) return null;
  return (
    <Suspense fallback={null}>
      <CtpLoginDialog key={generation} open={openedOn === pathname} onClose={() => setOpenedOn(undefined)} />
    </Suspense>
  );
}
