import type {
  OptionChainModel,
  OptionChainStaticRow,
  OptionType,
} from '../../../shared/option-chain-parts/model/chain-model';

interface OptionInspection {
  readonly strike: number;
  readonly right: OptionType;
}

/** Where a chain lists a contract; nowhere when several places name it. */
export function findListedOptionInspection(
  rows: readonly OptionChainStaticRow[],
  quotes: OptionChainModel['quotesByCode'],
  instrumentId: string | null | undefined,
): OptionInspection | undefined {
  if (!instrumentId) return undefined;
  const isNamedBy = (code: string) => quotes.get(code)?.contract_code === instrumentId;
  const [found, other] = rows.flatMap(({ strike, callCode, putCode }): OptionInspection[] => [
    ...(isNamedBy(callCode) ? [{ strike, right: 'C' } as const] : []),
    ...(isNamedBy(putCode) ? [{ strike, right: 'P' } as const] : []),
  ]);
  return other ? undefined : found;
}
