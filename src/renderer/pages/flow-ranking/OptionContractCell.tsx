import { ChartColumnIcon } from 'lucide-react';
import { AutoResizeText } from '@/components/values/AutoResizeText';
import type { RankingRow } from '@/http/flow/flow-contract';
import { nameWithMonth } from '@/shared-core/instruments/expiry';
import { parseOptionInstrumentString } from '@/shared-core/instruments/instruments';

export type OpenOption = (productUnd: string, instrument: string) => void;

/** Which option it is; a press shows its day beside that of its underlying. */
export function OptionContractCell({ row, onOpen }: { row: RankingRow; onOpen?: OpenOption }) {
  const option = parseOptionInstrumentString(row.instrument);
  const right = option?.right ?? '';
  return (
    <button
      type="button"
      title="查看期权与标的分时图"
      onClick={() => onOpen?.(row.product_und, row.instrument)}
      className="group/option flex w-full min-w-0 flex-col text-left"
    >
      <span className="flex w-full min-w-0 items-center gap-1.5">
        <AutoResizeText
          maxFontSize={14}
          minFontSize={10}
          className="w-auto group-hover/option:underline [&>span]:leading-5"
        >
          {nameWithMonth(row.product_alias, option?.exp)}
          <span className={right.toLowerCase() === 'c' ? 'text-up' : 'text-down'}>{right}</span>
          {row.strikePrice ?? option?.strike}
        </AutoResizeText>
        <ChartColumnIcon
          aria-hidden="true"
          className="hidden size-3 shrink-0 text-muted-foreground group-hover/option:text-foreground md:block"
        />
      </span>
      <span className="hidden text-2xs text-muted-foreground md:block">{row.contract_code}</span>
    </button>
  );
}
