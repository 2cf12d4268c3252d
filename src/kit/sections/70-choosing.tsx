import { useState } from 'react';
import {
  BottomSheet,
  KEYBOARD_SHORTCUTS,
  MultiSelect,
  type MultiSelectProps,
  ShortcutKeys,
} from '@/components';
import { Button } from '@/ui';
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
const options = OPTIONS.map(([value, label, key]) => ({
  value,
  label,
  underlying: value.toUpperCase(),
  group: { key, label: SECTORS[key] },
}));

function Products({ value: initial = [], ...props }: MultiSelectProps) {
  const [value, setValue] = useState<readonly string[]>(initial);
  return <MultiSelect {...props} options={options} value={value} onValueChange={setValue} />;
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
