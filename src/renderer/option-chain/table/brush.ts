import type { OptionType } from '../model/chain-model';
import type { ChainPalette, SideColours } from './chain-palette';
import { OPTION_CHAIN_COLUMN_WIDTH } from './geometry';
import type { PriceFlashes } from './price-flashes';

/** All that a drawing needs besides the table itself. */
export interface Brush {
  readonly context: CanvasRenderingContext2D;
  readonly palette: ChainPalette;
  readonly flashes: PriceFlashes;
  readonly now: number;
  /** The user's system asks for less movement. */
  readonly isCalm: boolean;
}

const MOST_TEXT_WIDTH = OPTION_CHAIN_COLUMN_WIDTH - 6;
/** Texts up to this length fit in any of the fonts; the others are measured, which takes time. */
const SURELY_FITS = 6;

export function drawText(
  { context }: Brush,
  text: string,
  x: number,
  y: number,
  width = MOST_TEXT_WIDTH,
): void {
  if (text.length <= SURELY_FITS) context.fillText(text, x, y);
  else context.fillText(text, x, y, width);
}

export function fillRoundedRect(
  { context }: Pick<Brush, 'context'>,
  colour: string,
  box: readonly [x: number, y: number, width: number, height: number],
): void {
  context.fillStyle = colour;
  context.beginPath();
  context.roundRect(...box, 6);
  context.fill();
}

export const coloursOfSide = (palette: ChainPalette, optionType: OptionType): SideColours =>
  optionType === 'C' ? palette.red : palette.green;
export const coloursOfPrice = (palette: ChainPalette, key: 'bid' | 'ask'): SideColours =>
  key === 'ask' ? palette.red : palette.green;
