import { useCallback, useEffect, useState } from 'react';
import type { Sentiment } from '@/strategy-core/definitions/categories';
import { onAuthSessionCleared } from '../../../ground/session/session-cleared';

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

export type OptimizerLayout = 'page' | 'sidebar';

const FIRST_CHOICE: Choice = { mix: 50 };

/** For whoever looks at a strategy in the builder and comes back for the others. It goes with the user. */
const left = new Map<OptimizerLayout, Choice>();
onAuthSessionCleared(() => left.clear());

export function useChoice(layout: OptimizerLayout) {
  const [choice, setChoice] = useState(left.get(layout) ?? FIRST_CHOICE);
  useEffect(() => {
    left.set(layout, choice);
  }, [layout, choice]);
  const change = useCallback((parts: Partial<Choice>) => setChoice((last) => ({ ...last, ...parts })), []);
  return [choice, change] as const;
}
