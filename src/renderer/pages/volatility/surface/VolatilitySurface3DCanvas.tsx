/*
 * Ties a scene that lives outside React to a div. One effect makes the scene and disposes of it
 * when the theme changes or the component goes away, while another hands new data to the scene
 * that exists.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { useThemeName } from '@/ui/theme-name';
import type { HoverHandler } from './model/hover-info';
import type { SurfaceModel } from './model/surface-model';
import { createVolatilitySurfaceScene, type VolatilitySurfaceScene } from './scene/surface-scene';

interface Props {
  model: SurfaceModel;
  strikeDecimals: number;
  /** Must stay the same. */
  onHoverInfoChange: HoverHandler;
  /** There are no 3-D graphics here. */
  onUnavailable: () => void;
}

export function VolatilitySurface3DCanvas({
  model,
  strikeDecimals,
  onHoverInfoChange,
  onUnavailable,
}: Props) {
  const container = useRef<HTMLDivElement>(null);
  const scene = useRef<VolatilitySurfaceScene>(null);
  const theme = useThemeName();

  // Reads the latest props without making them dependencies of the effect, so new data do not lead
  // to a new scene.
  const createScene = useEffectEvent((element: HTMLElement) => {
    const content = { model, strikeDecimals };
    try {
      return createVolatilitySurfaceScene(element, theme === 'dark', content, onHoverInfoChange);
    } catch (error) {
      console.warn('The volatility surface cannot be drawn:', error);
      // Besides this call, the null below leaves the ref empty, so later updates and the cleanup
      // skip the scene.
      onUnavailable();
      return null;
    }
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a scene takes its colours from the theme when it is made
  useEffect(() => {
    if (container.current) scene.current = createScene(container.current);
    return () => {
      scene.current?.dispose();
      scene.current = null;
    };
  }, [theme]);
  // Layout effects run before the effect above, so at the first mount there is no scene yet;
  // createScene passes the first content itself.
  useLayoutEffect(() => scene.current?.update({ model, strikeDecimals }), [model, strikeDecimals]);

  return <div ref={container} role="img" aria-label="波动率曲面" className="size-full overflow-clip" />;
}
