import { ChevronDownIcon, LandmarkIcon } from 'lucide-react';
import {
  GREEK_DISPLAY_ORDER,
  GREEK_LABELS,
  GREEK_OUTPUT_COLORS,
  GREEK_OUTPUT_TYPE_MAP,
  GREEK_SYMBOLS,
} from '@/strategy-core/display/greek-tables';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import { Button } from '@/ui/Button';
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '@/ui/DropdownMenu';

const GREEK_OUTPUT_ITEMS = GREEK_DISPLAY_ORDER.map((key) => {
  const outputType = GREEK_OUTPUT_TYPE_MAP[key];
  const color = GREEK_OUTPUT_COLORS[outputType];
  return { outputType, color, symbol: GREEK_SYMBOLS[key], label: GREEK_LABELS[key] };
});

interface Props {
  outputType: OutputType;
  onOutputTypeChange: (outputType: OutputType) => void;
}

export function GreekMenu({ outputType, onOutputTypeChange }: Props) {
  const chosen = GREEK_OUTPUT_ITEMS.find((item) => item.outputType === outputType);
  return (
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger asChild>
        <Button
          size="xs"
          variant={chosen ? 'secondary' : 'outline'}
          aria-label="选择希腊字母"
          className="flex-1 data-chosen:border-primary"
          data-chosen={chosen && ''}
        >
          {chosen ? <b style={{ color: chosen.color }}>{chosen.symbol}</b> : <LandmarkIcon />}
          {chosen?.label ?? '希腊字母'}
          <ChevronDownIcon />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent side="top" align="start">
        <DropdownMenuRadioGroup
          value={String(outputType)}
          onValueChange={(value) => {
            const item = GREEK_OUTPUT_ITEMS.find((known) => String(known.outputType) === value);
            if (item) onOutputTypeChange(item.outputType);
          }}
        >
          {GREEK_OUTPUT_ITEMS.map((item) => (
            <DropdownMenuRadioItem key={item.outputType} value={String(item.outputType)}>
              <b className="w-4" style={{ color: item.color }}>
                {item.symbol}
              </b>
              {item.label}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
