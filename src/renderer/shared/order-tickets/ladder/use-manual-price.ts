import { useState } from 'react';

type ManualPrice = readonly [price: number | undefined, setPrice: (price: number | undefined) => void];

/** The price that the user has set for a contract. It ends with the contract, and does not come back with it. */
export function useManualPrice(instrumentId: string): ManualPrice {
  const [manual, setManual] = useState<{ of: string; price?: number | undefined }>({ of: instrumentId });
  const isOther = manual.of !== instrumentId;
  if (isOther) setManual({ of: instrumentId });
  return [isOther ? undefined : manual.price, (price) => setManual({ of: instrumentId, price })];
}
