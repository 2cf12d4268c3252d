import { useState } from 'react';
import type { TimeValuePoint } from '@/http/time-value/time-value-contract';
import { selectMonth } from '../field/field-model';

/**
 * The month that the page shows: the user's, or another one in its place while that can't be seen. Either stays while
 * it is listed, so that no refresh puts another month under the user's hand.
 */
export function useSelectedMonth(all: readonly TimeValuePoint[], visible: readonly TimeValuePoint[]) {
  const [picked, pick] = useState<string>();
  const [standIn, setStandIn] = useState<string>();
  const shown = visible.find(({ series }) => series === picked) ?? selectMonth(visible, standIn);
  if (shown && shown.series !== picked && shown.series !== standIn) setStandIn(shown.series);
  return {
    shown,
    pick,
    /** After another filter the first month of what it shows is chosen anew. */
    forgetStandIn: () => setStandIn(undefined),
    /** The month that the user had picked, when it is no longer listed. */
    lost: picked && all.length > 0 && !all.some(({ series }) => series === picked) ? picked : undefined,
  };
}
