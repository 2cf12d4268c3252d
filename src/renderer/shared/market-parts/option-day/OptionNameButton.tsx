import { ChartColumnIcon } from 'lucide-react';
import { AutoResizeText } from '@/components/values/AutoResizeText';
import { nameWithMonth } from '@/shared-core/instruments/expiry';

interface Props {
  /** The underlying's name. */
  name: string;
  expiry: string | undefined;
  /** C or P. */
  right: string;
  strike: string | number | undefined;
  code: string;
  onOpen: () => void;
}

/** Which option a row is about; a press shows its day beside that of its underlying. */
export const OptionNameButton = ({ name, expiry, right, strike, code, onOpen }: Props) => (
  <button
    type="button"
    title="查看期权与标的分时图"
    onClick={onOpen}
    className="group/option flex w-full min-w-0 flex-col text-left"
  >
    <span className="flex w-full min-w-0 items-center gap-1.5">
      <AutoResizeText
        maxFontSize={14}
        minFontSize={10}
        className="w-auto group-hover/option:underline [&>span]:leading-5"
      >
        {nameWithMonth(name, expiry)}
        <span className={right.toLowerCase() === 'c' ? 'text-up' : 'text-down'}>{right}</span>
        {strike}
      </AutoResizeText>
      <ChartColumnIcon
        aria-hidden="true"
        className="hidden size-3 shrink-0 text-muted-foreground group-hover/option:text-foreground md:block"
      />
    </span>
    <span className="hidden text-2xs text-muted-foreground md:block">{code}</span>
  </button>
);
