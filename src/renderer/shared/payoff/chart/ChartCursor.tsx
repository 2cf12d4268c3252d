import { clamp } from '@/shared-core/format/numbers';
import { formatPercentValue } from '@/strategy-core/display/formatters';
import { percentDifference } from '@/strategy-core/math/strategy-math';
import type { ChartDistribution } from './chart-curves';
import type { ChartBox } from './chart-frame';
import type { StrategyChartModel } from './chart-model';
import { CHART_COLORS, MARK_COLORS } from './chart-theme';
import { calculateProbability, getChances } from './distribution';
import { FixedSvgGroup, FixedSvgTooltip, getTooltipWidth } from './FixedSvg';
import { FONT_SIZE } from './use-chart-box';

const PRICE_WIDTH = 100;
const VALUE_WIDTH = 80;

type ChartCursorProps = { model: StrategyChartModel; box: ChartBox; x: number };

/** What the strategy is worth under the pointer, and how likely the price ends on either side of it. */
export function ChartCursor({ model, box, x }: ChartCursorProps) {
  const { frame, curves, lastPrice } = model;
  const { left, top, width, height } = frame;
  if (x <= left || x >= left + width) return null;
  const price = frame.xScale.invert(x - left);
  const value = model.getValue(price);
  const change = formatPercentValue(percentDifference(lastPrice, price), true);
  const priceText = `${model.formatPrice(price)} (${change})`;
  const priceWidth = getTooltipWidth(priceText, PRICE_WIDTH, box) / box.scaleX;
  const valueText = Number.isFinite(value) ? model.formatValue(value) : '--';
  const valueWidth = getTooltipWidth(valueText, VALUE_WIDTH, box) / box.scaleX;
  const isFlipped = x - left > width - valueWidth;
  const y = Number.isFinite(value) ? top + frame.yScale(value) : top + height / 2;
  return (
    <g pointerEvents="none">
      <path d={`M${x},${top}V${top + height}`} stroke={CHART_COLORS.muted} strokeWidth={2} />
      <FixedSvgTooltip
        box={box}
        x={clamp(x - priceWidth / 2, 1, Math.max(1, box.width - priceWidth - 1))}
        y={top - 6}
        width={priceWidth * box.scaleX}
        text={priceText}
        color={MARK_COLORS.breakEven}
      />
      {curves.distribution && (
        <Chances model={model} box={box} x={x} price={price} curve={curves.distribution} />
      )}
      {Number.isFinite(value) && (
        <circle cx={x} cy={y} r={4} fill={CHART_COLORS.brand} stroke={CHART_COLORS.surface} strokeWidth={2} />
      )}
      <FixedSvgTooltip
        box={box}
        x={isFlipped ? x - valueWidth - 8 : x + 8}
        y={y - 8 / box.scaleY}
        width={valueWidth * box.scaleX}
        text={valueText}
        color={CHART_COLORS.tooltipText}
      />
    </g>
  );
}

type ChancesProps = ChartCursorProps & { price: number; curve: ChartDistribution };

function Chances({ model: { frame }, box, x, price, curve }: ChancesProps) {
  const { above, below } = getChances(curve.outlook, price);
  const texts = { below: formatPercentValue(100 * below), above: formatPercentValue(100 * above) };
  const toLeft = -box.measureText(texts.below) - 10;
  const toRight = box.measureText(texts.above) + 10;
  return (
    <FixedSvgGroup box={box} x={x} y={frame.top + curve.getY(calculateProbability(curve.outlook, price))}>
      <g fontSize={FONT_SIZE} fill={CHART_COLORS.muted}>
        <text x={-3} y={4} textAnchor="end">
          {texts.below}
        </text>
        <text x={3} y={4}>
          {texts.above}
        </text>
      </g>
      <path d={`M${toLeft},0l5,-4v8ZM${toRight},0l-5,-4v8Z`} fill={CHART_COLORS.brand} />
    </FixedSvgGroup>
  );
}
