import { useCallback, useEffect, useState } from 'react';
import type { Sentiment } from '@/strategy-core/definitions/categories';
import { useLocationKey } from '../../../ground/navigation/navigation';

/** What the user expects of one month's underlying. */
export interface View {
  readonly month: string;
  readonly sentiment: Sentiment;
  /** A target that the user typed stays; any other follows the market. */
  readonly typedTarget?: number;
}

interface Choice {
  /** 0: the highest return counts, 100: the best chance of profit. */
  readonly mix: number;
  /** None before the user has chosen one. */
  readonly view?: View;
}

const FIRST_CHOICE: Choice = { mix: 50 };

/** For whoever looks at a strategy in the builder and goes back to the others. */
let left: { locationKey: string; choice: Choice } | undefined;

export function useChoice() {
  const locationKey = useLocationKey();
  const [choice, setChoice] = useState(left && left.locationKey === locationKey ? left.choice : FIRST_CHOICE);
  useEffect(() => {
    left = { locationKey, choice };
  }, [locationKey, choice]);
  const change = useCallback((parts: Partial<Choice>) => setChoice((last) => ({ ...last, ...parts })), []);
  return [choice, change] as const;
}
