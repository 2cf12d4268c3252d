import { type CSSProperties, useMemo } from 'react';
import type { TableRow } from '@/strategy-core/table/profit-table';
import { getCssVarColor } from '@/ui/colors';
import { fromHex, mix, withInk } from '@/ui/rgb';
import { useThemeName } from '@/ui/theme-name';
import type { ProfitLossTableHelper } from './profit-table-helper';

/** The colours of the cells, with an ink that can be read on them in the theme on the screen. */
export function useCellLooks(
  helper: ProfitLossTableHelper,
  maxValue: number,
  minValue: number,
): (row: TableRow, key: string) => CSSProperties | undefined {
  const theme = useThemeName();
  // biome-ignore lint/correctness/useExhaustiveDependencies: another theme has other colours under the same names
  const colors = useMemo(
    () => ({ ground: fromHex(getCssVarColor('--background')), ink: fromHex(getCssVarColor('--foreground')) }),
    [theme],
  );
  return (row, key) => {
    const cell = row[key];
    if (typeof cell !== 'object' || !helper.shouldShowBackground(key)) return undefined;
    const { channels, opacity } = helper.getCellColor(cell.value, maxValue, minValue);
    const look = withInk(mix(colors.ground, channels, opacity), colors.ink);
    return { '--cell': look.backgroundColor, '--cell-ink': look.color } as CSSProperties;
  };
}
