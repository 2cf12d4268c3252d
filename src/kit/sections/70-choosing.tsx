/*
 * Shows live samples of a multi-select, a date-time picker, keyboard shortcut hints and a bottom
 * sheet. Products and Dates wrap the controlled inputs and keep each sample's value in local
 * state, so changing one sample leaves the others alone. The module-level options list feeds both
 * the multi-selects and the rows of the sheet.
 */
import { useState } from 'react';
import { zhCN } from 'react-day-picker/locale';
import { DateTimePicker, type DateTimePickerProps } from '@/components/date-time/DateTimePicker';
import { BottomSheet } from '@/components/sheet/BottomSheet';
import { KEYBOARD_SHORTCUTS } from '@/renderer/ground/shortcuts/keyboard-shortcuts';
import { ShortcutKeys } from '@/renderer/ground/shortcuts/ShortcutKeys';
import { MultiSelect, type MultiSelectProps } from '@/renderer/shared/market-parts/multi-select/MultiSelect';
import { Button } from '@/ui/Button';
import { Sample } from '../Sample';

const SECTORS = { metal: '有色金属', oil: '油脂油料', black: '黑色系' } as const;
const OPTIONS = [
  ['cu', '沪铜', 'metal'],
  ['al', '沪铝', 'metal'],
  ['zn', '沪锌', 'metal'],
  ['m', '豆粕', 'oil'],
  ['y', '豆油', 'oil'],
  ['p', '棕榈油', 'oil'],
  ['i', '铁矿石', 'black'],
  ['rb', '螺纹钢', 'black'],
] as const;
/**
 * The entry for 'cu' becomes value 'cu', underlying 'CU' and a group with key 'metal' and label
 * '有色金属'. Both tables are declared as const, so the compiler rejects a row whose sector key is
 * absent from SECTORS.
 */
const options = OPTIONS.map(([value, label, key]) => ({
  value,
  label,
  underlying: value.toUpperCase(),
  group: { key, label: SECTORS[key] },
}));

/**
 * The value prop is only the starting selection, because useState reads its argument on the first
 * render. The fixed props follow the spread, so a sample cannot replace the options or the state
 * wiring.
 */
function Products({ value: initial = [], ...props }: MultiSelectProps) {
  const [value, setValue] = useState<readonly string[]>(initial);
  return <MultiSelect {...props} options={options} value={value} onValueChange={setValue} />;
}

function Dates(props: Omit<DateTimePickerProps, 'value' | 'onChange'>) {
  // The explicit +08:00 offset pins the instant to 01:05 UTC, whatever zone the machine is in.
  const [value, setValue] = useState<Date | undefined>(new Date('2026-03-05T09:05:00+08:00'));
  // The spread comes last so that a sample can override the zone: an explicit timezone={undefined}
  // removes Asia/Shanghai, while leaving the prop out keeps it.
  return <DateTimePicker value={value} onChange={setValue} timezone="Asia/Shanghai" {...props} />;
}

function Content() {
  const [open, setOpen] = useState(false);
  return (
    <>
      <Sample label="Multi-select">
        <Products ariaLabel="品种" className="w-52" />
        <Products ariaLabel="筛选" className="w-52" allSelectedLabel="全部品种" value={['cu', 'm']} />
        <Products ariaLabel="单选" className="w-40" singleSelect value={['i']} />
      </Sample>
      <Sample label="Dates">
        <Dates locale={zhCN} clearable />
        <Dates use12HourFormat />
        <Dates
          locale={zhCN}
          hideTime
          autoApplyOnSelect
          timezone={undefined}
          min={new Date('2020-01-02')}
          max={new Date('2026-03-10')}
          disabledDates={{ dayOfWeek: [0, 6] }}
          weekStartsOn={0}
        />
        <Dates hideTime disabled />
      </Sample>
      <Sample label="Shortcuts" className="gap-6">
        {Object.values(KEYBOARD_SHORTCUTS).map((shortcut) => (
          <span key={shortcut.label} className="inline-flex items-center gap-2">
            {shortcut.label} <ShortcutKeys shortcuts={shortcut} />
          </span>
        ))}
        <ShortcutKeys shortcuts={[KEYBOARD_SHORTCUTS.prevWatchlist, KEYBOARD_SHORTCUTS.nextWatchlist]} />
      </Sample>
      <Sample label="Bottom sheet">
        <Button variant="outline" size="sm" onClick={() => setOpen(true)}>
          Bottom sheet
        </Button>
        <BottomSheet isOpen={open} setOpen={setOpen}>
          {options.map(({ value, label }) => (
            <p key={value} className="border-b border-line py-2">
              {label}
            </p>
          ))}
        </BottomSheet>
      </Sample>
    </>
  );
}

export const section = { title: 'Choosing', Content };
