import { mutationOptions, type QueryClient } from '@tanstack/react-query';
import type { SaveTradeSpec } from '@/strategy-core/records/order-items';
import { tradeApi } from './trade-api';
import { tradeKeys } from './trade-keys';

/** What a user can do with saved trades. None is repeated by itself: an answer may only have been lost. */
export const tradeMutations = {
  updateName: () =>
    mutationOptions({
      mutationFn: ({ tradeCode, name }: { tradeCode: string; name: string }) =>
        tradeApi.updateName(tradeCode, name),
    }),
  confirmClose: () =>
    mutationOptions({
      mutationFn: ({
        tradeCode,
        updatedStrategy,
      }: {
        tradeCode: string;
        updatedStrategy: SaveTradeSpec['strategy'];
      }) => tradeApi.confirmClose(tradeCode, updatedStrategy),
    }),
  delete: () => mutationOptions({ mutationFn: tradeApi.delete }),
  deleteBatch: () => mutationOptions({ mutationFn: tradeApi.deleteBatch }),
  save: () => mutationOptions({ mutationFn: tradeApi.save }),
};

export const tradeInvalidation = {
  /** After a trade was saved: all that lists the user's trades is out of date. */
  async savedTrade(client: QueryClient, userId: number): Promise<void> {
    const keys = [
      tradeKeys.allSavedProfitSeries(userId),
      tradeKeys.savedList(userId),
      tradeKeys.savedSnapshot(userId),
    ];
    await Promise.all(keys.map((queryKey) => client.invalidateQueries({ queryKey }, { throwOnError: true })));
  },
};
