import type { Operation, Tag } from './operation';
import { futureOperations } from './operations/futures';
import { contractOperations, marketOperations } from './operations/option-contract';
import { flowOperations } from './operations/option-flow';
import { positioningOperations } from './operations/option-positioning';
import { quoteOperations } from './operations/quotes';
import { referenceOperations } from './operations/reference';
import { volatilityOperations } from './operations/volatility';
import { volatilityHistoryOperations } from './operations/volatility-history';

/** All that the public API answers. Its routes and its documentation are made from this table. */
export const OPERATIONS: Readonly<Record<Tag, readonly Operation[]>> = {
  reference: referenceOperations,
  volatility: [...volatilityOperations, ...volatilityHistoryOperations],
  'option-flow': flowOperations,
  market: marketOperations,
  'option-contract': contractOperations,
  'option-positioning': positioningOperations,
  quotes: quoteOperations,
  futures: futureOperations,
};
