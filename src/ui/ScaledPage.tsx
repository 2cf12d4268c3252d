import { type ComponentProps, type CSSProperties, createContext, type ReactNode, use } from 'react';
import { scaledPageStyle } from './page-scale';

/*
 * A length in "vh" is scaled like any other, and would lead out of the window. What should fit into it is measured by
 * `--window-height`, and what opens beside something by `--room-width` and `--room-height`.
 */

const PageScale = createContext(1);
const LayerContainer = createContext<HTMLElement | null>(null);

interface FullScreenLayersProps {
  /** The element that has the whole screen for itself; none while the page is on it as ever. */
  element: HTMLElement | null;
  children: ReactNode;
}

/**
 * The browser shows nothing but the full-screen element, and that without the page's zoom: what opens from inside it is
 * put into it.
 */
export function FullScreenLayers({ element, children }: FullScreenLayersProps) {
  const pageScale = use(PageScale);
  return (
    <PageScale value={element ? 1 : pageScale}>
      <LayerContainer value={element}>{children}</LayerContainer>
    </PageScale>
  );
}

/** For portals; undefined means the window's own place for what floats. */
export const useLayerContainer = (): HTMLElement | undefined => use(LayerContainer) ?? undefined;

type ScaledPageProps = ComponentProps<'div'> & { scale: number };

/** Fills its parent with content at the user's zoom. The parent must not be scaled itself. */
export function ScaledPage({ scale, style, ...props }: ScaledPageProps) {
  const room = { '--window-height': `calc(100vh / ${scale})` } as CSSProperties;
  return (
    <PageScale value={scale}>
      <div data-slot="page" style={{ ...scaledPageStyle(scale), ...room, ...style }} {...props} />
    </PageScale>
  );
}

/**
 * For what opens from a page and lies over the window: it has the page's zoom, and knows how much room there is for it.
 * What opens from elsewhere has none.
 */
export function useLayerStyle(own?: CSSProperties): CSSProperties {
  const scale = use(PageScale);
  return {
    zoom: scale,
    '--page-scale': scale,
    '--window-height': `calc(100vh / ${scale})`,
    '--room-width': `calc(var(--radix-popper-available-width, 100vw) / ${scale})`,
    '--room-height': `calc(var(--radix-popper-available-height, 100vh) / ${scale})`,
    '--anchor-width': `calc(var(--radix-popper-anchor-width) / ${scale})`,
    ...own,
  } as CSSProperties;
}
