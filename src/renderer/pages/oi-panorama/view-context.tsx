import { createContext, type ReactNode, use, useMemo } from 'react';
import { usePaced } from './data/use-paced';
import { type OiView, useOiFrame, useOiView } from './data/use-panorama';

const FIGURES_MS = 150;

const OiViewContext = createContext<OiView | null>(null);

/**
 * The figures of the shown time, worked out once for the whole page. They follow a slider that is dragged more calmly
 * than the chart does.
 */
export function OiFrameView({ children }: { children: ReactNode }) {
  const { bundle, activeFrame } = useOiFrame();
  const now = useMemo(() => ({ bundle, activeFrame }), [bundle, activeFrame]);
  const shown = usePaced(now, FIGURES_MS);
  return <OiViewContext value={useOiView(shown.bundle, shown.activeFrame)}>{children}</OiViewContext>;
}

export function useOiViewContext(): OiView {
  const view = use(OiViewContext);
  if (!view) throw new Error('useOiViewContext must be used within OiPanoramaSession');
  return view;
}
