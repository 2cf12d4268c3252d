import { CalendarIcon } from 'lucide-react';
import { zhCN } from 'react-day-picker/locale';
import { DateTimePicker } from '@/components/date-time/DateTimePicker';
import type { FuturePositionDetailsParams } from '@/http/seats/seats-queries';
import { formatTime, parseDay, SHANGHAI_TIME_ZONE, TIME_FORMATS } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import type { PositionRankProduct } from './group-products';
import { ProductPicker } from './ProductPicker';

/** No rankings were collected before. */
const MIN_DAY = '2026-06-01';

interface Props {
  products: readonly PositionRankProduct[];
  lastTradingDay: string;
  value: FuturePositionDetailsParams;
  onChange: (value: FuturePositionDetailsParams) => void;
  onSubmit: () => void;
}

const dateOf = (day: string) => {
  const at = parseDay(day);
  return at === null ? undefined : new Date(at);
};

/** The contract and the day whose holders are shown. */
export function FuturePositionFilter({ products, lastTradingDay, value, onChange, onSubmit }: Props) {
  const selected = products.find(({ product }) => product === value.product);
  const day = dateOf(value.day);
  return (
    <div className="flex flex-wrap items-center gap-2 border-b px-3 py-2">
      <ProductPicker
        products={products}
        selected={selected}
        onSelect={({ product, codes: [code = ''] }) => onChange({ ...value, product, code })}
      />
      <Select value={value.code} onValueChange={(code) => onChange({ ...value, code })}>
        <SelectTrigger aria-label="合约" size="sm" className="w-28">
          <SelectValue placeholder="选择合约" />
        </SelectTrigger>
        <SelectContent>
          {selected?.codes.map((code) => (
            <SelectItem key={code} value={code}>
              {code}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
      <DateTimePicker
        hideTime
        autoApplyOnSelect
        timezone={SHANGHAI_TIME_ZONE}
        locale={zhCN}
        weekStartsOn={0}
        disabledDates={{ dayOfWeek: [0, 6] }}
        min={lastTradingDay < MIN_DAY ? undefined : dateOf(MIN_DAY)}
        max={dateOf(lastTradingDay)}
        value={day}
        onChange={(picked) => picked && onChange({ ...value, day: formatTime(picked, TIME_FORMATS.DAY) })}
        renderTrigger={() => (
          <Button variant="outline" size="sm" className="w-32 justify-start tabular-nums">
            <CalendarIcon className="text-muted-foreground" />
            {day ? value.day : '选择日期'}
          </Button>
        )}
      />
      <Button size="sm" onClick={onSubmit}>
        查询
      </Button>
    </div>
  );
}
