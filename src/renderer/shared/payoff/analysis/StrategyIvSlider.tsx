import { RefreshCwIcon } from 'lucide-react';
import { formatNumber } from '@/shared-core/format/numbers';
import { Button } from '@/ui/Button';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { LabeledSlider } from './LabeledSlider';
import { SliderCaption } from './SliderCaption';

const HELP = [
  '隐含波动率(IV)定义：',
  '隐含波动率是市场对标的资产未来价格波动程度的预期。',
  '当隐波较高时，期权价格也会更高，因为标的有更大的波动可能性。',
  '',
  '重要说明：',
  '• 此处显示的隐波是*选定的期权合约*对应的隐波',
  '• 此隐波值会随着期权合约的拖动而动态更新',
  '• 如果选择了多个合约，则显示这些合约隐波的*平均值*',
  '• 这与其它页面展示的*平值隐波*不同',
  '',
  '滑块使用说明：',
  '• 拖动滑块可调整隐波乘数(0.1x - 3x)',
  '• *1x*：使用当前市场隐波',
  '• *<1x*：模拟隐波下降情况',
  '• *>1x*：模拟隐波上升情况',
  '',
  '实际影响：',
  '• 隐波下降：买入期权价值下降，卖出期权获利',
  '• 隐波上升：买入期权价值上升，卖出期权亏损',
  '• 重大消息发布后，隐波通常会下降',
  '',
  '风险提示：',
  '即使正确预测标的方向，隐波变化也可能导致亏损！',
  '建议充分了解隐波机制后再进行期权交易。',
];
const MARKS = [0.1, 1, 2, 3];
const LABELS = MARKS.map((mark) => `${mark}x`);

type StrategyIvSliderProps = {
  ivMultiplier: number;
  /** As a fraction; not a number while nobody knows it. */
  currentIv: number;
  onIvMultiplierChange: (value: number) => void;
  showTooltip?: boolean;
  isMobile?: boolean;
};

const toPercent = (iv: number) => (Number.isNaN(iv) ? '--' : `${formatNumber(100 * iv, 2)}%`);

/** What the strategy would be worth if all volatilities rose or fell by one factor. */
export function StrategyIvSlider({
  ivMultiplier,
  currentIv,
  onIvMultiplierChange,
  showTooltip = true,
  isMobile = false,
}: StrategyIvSliderProps) {
  return (
    <div className="min-w-0">
      <SliderCaption name="隐波" help={showTooltip ? HELP : undefined} isMobile={isMobile}>
        <b className="text-iv">{toPercent(currentIv * ivMultiplier)}</b>
        {ivMultiplier !== 1 && <span className="text-muted-foreground">({toPercent(currentIv)})</span>}
        {Math.abs(ivMultiplier - 1) > 1e-6 && (
          <Tooltip>
            <TooltipTrigger asChild>
              <Button
                variant="ghost"
                size="icon-mini"
                aria-label="重置隐波乘数为1"
                onClick={() => onIvMultiplierChange(1)}
              >
                <RefreshCwIcon />
              </Button>
            </TooltipTrigger>
            <TooltipContent>重置隐波乘数为1</TooltipContent>
          </Tooltip>
        )}
      </SliderCaption>
      <LabeledSlider
        aria-label="隐波乘数"
        value={[ivMultiplier]}
        min={0.1}
        max={3}
        step={0.01}
        labels={LABELS}
        tickValues={MARKS}
        onValueChange={([value]) => value !== undefined && onIvMultiplierChange(value)}
      />
    </div>
  );
}
