/*
 * Shows number inputs, changing figures, tips and text that adapts to its box. One simulated price
 * feeds all the live figures, so they change together on each tick, while every input keeps its
 * own value.
 */
import { useEffect, useId, useState } from 'react';
import {
  NumberInput,
  type NumberInputProps,
  ORDER_QUANTITY_QUICK_VALUES,
} from '@/components/number-input/NumberInput';
import { ActionTip } from '@/components/values/ActionTip';
import { AutoResizeText } from '@/components/values/AutoResizeText';
import { NumberChangeIndicator } from '@/components/values/NumberChangeIndicator';
import { PriceWithChange } from '@/renderer/ground/figures/PriceWithChange';
import { Label } from '@/ui/Label';
import { Sample } from '../Sample';

/**
 * Makes a number input editable from a starting value. `value` seeds the state once and is then
 * left alone. The state and its setter come after the spread props, so they win over anything
 * passed in. Without a `value`, the field starts as undefined, the empty case.
 */
function Field({ label, value: initial, ...props }: NumberInputProps & { label: string }) {
  const id = useId();
  const [value, setValue] = useState(initial);
  return (
    <div className="grid w-32 gap-1.5">
      <Label htmlFor={id}>{label}</Label>
      <NumberInput id={id} {...props} value={value} onChange={setValue} />
    </div>
  );
}

/** A price on a random walk, as a live quote would be. */
function useWalkingPrice(start: number, step: number): number {
  const [price, setPrice] = useState(start);
  useEffect(() => {
    // Random * 4 - 2 lies from -2 up to just below 2 and rounds to a whole number of steps from -2
    // to 2, the two ends being half as likely as the rest. A draw of 0.9 gives 1.6, so 2 steps:
    // 3912 becomes 3914. The updater reads the latest price, so the timer need not restart when
    // the price changes.
    const timer = setInterval(() => setPrice((last) => last + step * Math.round(Math.random() * 4 - 2)), 900);
    // Stops the timer on unmount and before a new `step` starts another, so two never run at once.
    return () => clearInterval(timer);
  }, [step]);
  return price;
}

/**
 * Dividing the price by 7 gives a long fraction, 3912 / 7 = 558.857..., to exercise the separate
 * decimals.
 */
function Content() {
  const price = useWalkingPrice(3912, 1);
  return (
    <>
      <Sample label="Number inputs" className="items-start">
        <Field label="数量" value={3} min={1} max={50} quickValues={ORDER_QUANTITY_QUICK_VALUES} />
        <Field label="价格" value={912.46} step={0.02} fractionDigits={2} />
        <Field label="空" />
        <Field label="停用" value={12} disabled />
        <Field label="错误" value={-1} aria-invalid />
        <Field label="28 px" value={78110} step={10} className="h-7" />
        <Field label="窄" value={1234567.89} fractionDigits={2} className="w-20" />
      </Sample>
      <Sample label="Live numbers" className="gap-8 text-sm">
        <NumberChangeIndicator value={price} showChangeIndicator />
        <NumberChangeIndicator value={price / 7} separateDecimal />
        {[1.08, -0.42, 0].map((change) => (
          <PriceWithChange key={change} value={price} changePercentageNumber={change} />
        ))}
        <PriceWithChange value={price} changePercentageNumber={-0.63} variant="text" />
      </Sample>
      <Sample label="Tips" className="gap-6">
        <ActionTip trigger="隐含波动率" content="由期权价格反推的年化波动率。" />
        <ActionTip trigger="偏度" triggerMode="icon" content="虚值认购与虚值认沽隐含波动率之差。" />
        <ActionTip trigger="点击打开" isMobile content="窄屏上以点击打开。" />
      </Sample>
      <Sample label="Text that fits its box" className="grid max-w-xl grid-cols-3">
        {['豆粕 2605', '铁矿石 2605 认购 期权 820', '白糖期权 2605 跨式组合 5700 5800 买入波动率'].map(
          (text) => (
            <div key={text} className="rounded-md border px-2">
              <AutoResizeText title={text}>{text}</AutoResizeText>
            </div>
          ),
        )}
      </Sample>
    </>
  );
}

export const section = { title: 'Numbers', Content };
