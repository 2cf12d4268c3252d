import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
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
    return () => {
      own.dispose();
      field.current = null;
    };
  }, [host, cfg]);
  const themeName = useThemeName();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the colours are read from the document
  useEffect(() => field.current?.refresh(), [themeName]);
  return field;
}
