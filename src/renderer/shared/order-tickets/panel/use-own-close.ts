import { useEffect, useRef } from 'react';
import { useSteadyHandler } from '@/ui/use-latest';

/** An answer that comes late closes the dialog that waited for it, and none that stands in its place by then. */
export function useOwnClose(onClose: () => void): () => void {
  const isGone = useRef(false);
  useEffect(() => {
    isGone.current = false;
    return () => {
      isGone.current = true;
    };
  }, []);
  return useSteadyHandler(() => {
    if (!isGone.current) onClose();
  });
}
