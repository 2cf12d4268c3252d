import { type RefObject, useEffect, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { createNearViewTask, NEAR_VIEW } from '@/components/charts/near-view-task';

/** Whether an element has come near the view yet. */
export function useNearView<T extends HTMLElement>(): [RefObject<T | null>, boolean] {
  const element = useRef<T>(null);
  const [isNear, setIsNear] = useState(false);
  useEffect(() => {
    const task = createNearViewTask(
      () => element.current,
      NEAR_VIEW,
      // At once, so that the task knows what it took of the frame.
      () => flushSync(() => setIsNear(true)),
    );
    task.schedule();
    return task.cancel;
  }, []);
  return [element, isNear];
}
