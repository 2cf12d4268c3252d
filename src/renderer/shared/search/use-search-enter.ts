import { type KeyboardEvent, useEffect, useEffectEvent, useState } from 'react';
import { isComposing } from '@/ui/composition';

/**
 * Enter in a search field takes only from the list that belongs to `question`, the text and filters as they stand: while
 * that is still to come, Enter waits for it, until another key or another question. Held down it counts once.
 */
export function useSearchEnter(question: string, isListed: boolean, take: () => void) {
  const [awaited, setAwaited] = useState<string>();
  const takeListed = useEffectEvent(take);
  useEffect(() => {
    if (awaited === undefined || (awaited === question && !isListed)) return;
    setAwaited(undefined);
    if (awaited === question) takeListed();
  }, [awaited, question, isListed]);

  return (event: KeyboardEvent): void => {
    if (isComposing(event)) return;
    if (event.key !== 'Enter') {
      setAwaited(undefined);
      return;
    }
    event.preventDefault();
    if (event.repeat) return;
    if (isListed) take();
    else setAwaited(question);
  };
}
