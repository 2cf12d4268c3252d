import { createContext, type ReactNode, use, useDeferredValue, useMemo } from 'react';
import { type OiView, useOiFrame, useOiView } from './data/use-panorama';

const OiViewContext = createContext<OiView | null>(null);

/**
 * The figures of the shown time, worked out once for the whole page. While the slider is dragged the chart goes before
 * them: figures are read when it rests.
 */
export function OiFrameView({ children }: { children: ReactNode }) {
  const { bundle, activeFrame } = useOiFrame();
  const shown = useDeferredValue(useMemo(() => ({ bundle, activeFrame }), [bundle, activeFrame]));
  return <OiViewContext value={useOiView(shown.bundle, shown.activeFrame)}>{children}</OiViewContext>;
}

export function useOiViewContext(): OiView {
  const view = use(OiViewContext);
  if (!view) throw new Error('useOiViewContext must be used within OiPanoramaSession');
  return view;
}
