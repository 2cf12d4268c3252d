import type { OptionType } from '../model/chain-model';
import type { ChainPalette, SideColours } from './chain-palette';

export interface Brush {
  readonly context: CanvasRenderingContext2D;
  readonly palette: ChainPalette;
}

export const coloursOfSide = ({ palette }: Brush, optionType: OptionType): SideColours =>
  optionType === 'C' ? palette.red : palette.green;
export const coloursOfPrice = ({ palette }: Brush, key: 'bid' | 'ask'): SideColours =>
  key === 'ask' ? palette.red : palette.green;
