import type { OptionType } from '../model/chain-model';
import { type ChainViewport, OPTION_CHAIN_ROW_HEIGHT, OPTION_CHAIN_STRIKE_WIDTH } from './geometry';
import type { GroundBrush } from './paint-ground';

const ROW_SWEEP_DURATION_MS = 900;

/** A light that runs over the side of a row whose contract was chosen. */
export interface RowSweep {
  readonly optionType: OptionType;
  readonly rowIndex: number;
  readonly startedAt: number;
}

/** False when it has come to its end. */
export function paintSweep(
  { context, palette, now }: GroundBrush,
  { optionType, rowIndex, startedAt }: RowSweep,
  { sideViewportWidth: width, scrollTop }: ChainViewport,
): boolean {
  const progress = (now - startedAt) / ROW_SWEEP_DURATION_MS;
  if (progress >= 1) return false;
  const left = optionType === 'C' ? 0 : width + OPTION_CHAIN_STRIKE_WIDTH;
  const from = left + width * (4.4 * progress - 1.2);
  const light = context.createLinearGradient(from, 0, from + width, 0);
  light.addColorStop(0, palette.ringOff);
  light.addColorStop(0.5, palette.ring);
  light.addColorStop(1, palette.ringOff);
  context.globalAlpha = 0.55 + 0.9 * Math.min(progress, 1 - progress);
  context.fillStyle = light;
  context.fillRect(left, rowIndex * OPTION_CHAIN_ROW_HEIGHT - scrollTop, width, OPTION_CHAIN_ROW_HEIGHT);
  context.globalAlpha = 1;
  return true;
}
