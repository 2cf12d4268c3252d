import { useEffect, useRef, useState } from 'react';

/** The pointer's way from an entry to its menu leads over neither. */
const CLOSE_DELAY_MS = 120;

/** At most one open menu, opened by the pointer and closed a moment after it has left. */
export function useHoverMenu() {
  const [openId, setOpenId] = useState<string | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const keepOpen = () => clearTimeout(timer.current);

  useEffect(() => () => clearTimeout(timer.current), []);

  return {
    openId,
    open(id: string) {
      keepOpen();
      setOpenId(id);
    },
    keepOpen,
    close() {
      keepOpen();
      setOpenId(null);
    },
    closeSoon() {
      keepOpen();
      timer.current = setTimeout(() => setOpenId(null), CLOSE_DELAY_MS);
    },
  };
}
