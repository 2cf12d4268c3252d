import type { OptionRankingRow } from '@/http/flow/flow-contract';
import { parseOptionInstrumentString } from '@/shared-core/instruments/instruments';
import { OptionNameButton } from '../../shared/market-parts/option-day/OptionNameButton';

export type OpenOption = (productUnd: string, instrument: string) => void;

export function OptionContractCell({ row, onOpen }: { row: OptionRankingRow; onOpen?: OpenOption }) {
  const option = parseOptionInstrumentString(row.instrument);
  return (
    <OptionNameButton
      name={row.product_alias}
      expiry={option?.exp}
      right={option?.right ?? ''}
      strike={row.strikePrice ?? option?.strike}
      code={row.contract_code}
      onOpen={() => onOpen?.(row.product_und, row.instrument)}
    />
  );
}
