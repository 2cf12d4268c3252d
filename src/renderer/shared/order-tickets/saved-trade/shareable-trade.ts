import type { SavedTrade } from '@/strategy-core/trades/trade-types';

/** A saved trade as the user has named it. */
export interface SavedTradeRecord extends SavedTrade {
  readonly name: string;
  readonly description?: string | null;
  readonly isPublic?: boolean;
}

export type ShareableTrade = Pick<
  SavedTradeRecord,
  'code' | 'name' | 'description' | 'isPublic' | 'created' | 'expiration' | 'strategy'
>;

export const toShareableTrade = ({
  code,
  name,
  description,
  isPublic,
  created,
  expiration,
  strategy,
}: SavedTradeRecord): ShareableTrade => ({
  code,
  name,
  description,
  isPublic,
  created,
  expiration,
  strategy,
});
