import { clamp, formatNumber, isFiniteNumber } from '@/shared-core/format/numbers';
import type { ImpliedRange } from '@/strategy-core/table/implied-range';
import { Slider } from '@/ui/Slider';
import { SliderCaption } from './SliderCaption';

const HELP = [
  '标的范围定义：',
  '控制盈亏分析表格和图表中显示的标的价格范围。',
  '以当前标的价格为中心，向上下两个方向扩展的百分比范围。',
  '',
  '滑块使用说明：',
  '• 拖动滑块可调整价格显示范围',
  '• *较小范围*：聚焦当前价格附近，查看精细变化',
  '• *较大范围*：查看更广泛的价格区间，了解极端情况',
];

type StrategyRangeSliderProps = {
  range: ImpliedRange;
  /** As a fraction of the price. */
  onRangeChange: (currentValue: number) => void;
  showTooltip?: boolean;
  isMobile?: boolean;
};

const toPercent = (fraction: number, fallback: number) =>
  isFiniteNumber(fraction) ? fraction * 100 : fallback;

export function StrategyRangeSlider({
  range,
  onRangeChange,
  showTooltip = true,
  isMobile = false,
}: StrategyRangeSliderProps) {
  const min = toPercent(range.min, 0);
  const max = toPercent(range.max, 100);
  const value = clamp(toPercent(range.currentValue, min), min, max);
  return (
    <div className="min-w-0">
      <SliderCaption name="标的范围" help={showTooltip ? HELP : undefined} isMobile={isMobile}>
        <b>±{formatNumber(value, 1)}%</b>
      </SliderCaption>
      <Slider
        aria-label="标的范围"
        value={[value]}
        min={min}
        max={max}
        step={0.1}
        onValueChange={([next]) => next !== undefined && onRangeChange(next / 100)}
      />
    </div>
  );
}
