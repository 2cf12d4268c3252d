import { useState } from 'react';

interface Query<Data> {
  data: Data | undefined;
  /** When the data came. */
  dataUpdatedAt: number;
  /** The data are those of another choice. */
  isPlaceholderData: boolean;
}

interface LastAnswer<Data> {
  data: Data | undefined;
  dataUpdatedAt: number;
  /** The data are what stood there before the last choice, which is slow or has failed. */
  isFormer: boolean;
}

/**
 * What a list shows whose filters and options are sent along: until another choice has been answered, the last answer
 * stays. Only for choices within one list: never for another product, contract, month, day or measure.
 */
export function useLastAnswer<Data>(query: Query<Data>): LastAnswer<Data> {
  const { data, dataUpdatedAt } = query;
  const [last, setLast] = useState<LastAnswer<Data>>({ data: undefined, dataUpdatedAt: 0, isFormer: true });
  if (data === undefined || query.isPlaceholderData) return last;
  if (last.data !== data || last.dataUpdatedAt !== dataUpdatedAt) {
    setLast({ data, dataUpdatedAt, isFormer: true });
  }
  return { data, dataUpdatedAt, isFormer: false };
}
