import { useState } from 'react';
import type { OptionType } from '../../../shared/option-chain-parts/model/chain-model';
import type { OptionChainRuntime } from '../../../shared/option-chain-parts/model/use-option-chain-runtime';
import { findListedOptionInspection } from './listed-option';

interface FocusRequest {
  /** Product and month. */
  readonly chainKey: string;
  readonly runtime: Pick<OptionChainRuntime, 'source' | 'staticRows'>;
  readonly focusedStrike: number | undefined;
  readonly onSelectStrike: ((strike: number, right?: OptionType) => void) | undefined;
}

/** The marked strike of a chain: the given one, until the user turns to another. */
export function useFocusedStrike({ chainKey, runtime, focusedStrike, onSelectStrike }: FocusRequest) {
  const scope = `${chainKey}|${focusedStrike ?? ''}`;
  const [own, setOwn] = useState({ scope, strike: focusedStrike, token: 0 });
  const { staticRows, source } = runtime;
  const turnTo = (strike: number, right?: OptionType) => {
    if (!staticRows.some((row) => row.strike === strike)) return;
    setOwn(({ token }) => ({ scope, strike, token: token + 1 }));
    onSelectStrike?.(strike, right);
  };
  const inspect = (instrumentId: string) => {
    const model = source.getSnapshot();
    const listed = model && findListedOptionInspection(staticRows, model.quotesByCode, instrumentId);
    if (listed) turnTo(listed.strike, listed.right);
  };
  return {
    focusedStrike: own.scope === scope ? own.strike : focusedStrike,
    /** Another one with every turn, also to the same strike. */
    focusToken: own.token,
    onFocusStrike: onSelectStrike && ((strike: number) => turnTo(strike)),
    onSelectInstrument: onSelectStrike && inspect,
  };
}
