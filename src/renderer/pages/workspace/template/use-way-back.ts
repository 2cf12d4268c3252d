import { useEffect, useEffectEvent } from 'react';

/**
 * The way back, by the mouse's button or by key, leaves the page and with it what is unsaved there: `onLeave` is asked
 * first, and holds the user back with true.
 */
export function useWayBack(onLeave: () => boolean): void {
  const holdsBack = useEffectEvent(onLeave);
  useEffect(() => {
    const onNavigate = (event: NavigateEvent) => {
      if (event.navigationType === 'traverse' && event.cancelable && holdsBack()) event.preventDefault();
    };
    navigation.addEventListener('navigate', onNavigate);
    return () => navigation.removeEventListener('navigate', onNavigate);
  }, []);
}
