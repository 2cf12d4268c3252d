import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { watchPixelRatio } from '@/charts/surface/pixel-ratio';
import { useThemeName } from '@/ui/theme-name';
import { BubbleField } from './bubble-field';
import type { OiDensity } from './density';

/** The bubbles on an element, as long as the calling component lives. */
export function useBubbleField(host: RefObject<HTMLElement | null>, cfg: OiDensity) {
  const field = useRef<BubbleField>(null);
  useLayoutEffect(() => {
    if (!host.current) return;
    const own = new BubbleField(host.current, cfg);
    field.current = own;
    const observer = new ResizeObserver(() => own.refresh());
    observer.observe(host.current);
    const stopWatching = watchPixelRatio(host.current, () => own.refresh());
    return () => {
      observer.disconnect();
      stopWatching();
      own.dispose();
      field.current = null;
    };
  }, [host, cfg]);
  const themeName = useThemeName();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the colours are read from the document
  useEffect(() => field.current?.refresh(), [themeName]);
  return field;
}
