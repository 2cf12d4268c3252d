// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { OptionLeg } from '@/strategy-core/legs/leg-types';
import { createMarketData, freezeClock } from '@/strategy-core/test-market';
import { TooltipProvider } from '@/ui/Tooltip';
import { useOrderTicketStrategySession } from '../sessions/use-order-ticket-strategy-session';
import { OptionStrategyAnalysisView } from './OptionStrategyAnalysisView';
import { StrategyDateSlider } from './StrategyDateSlider';
import { StrategyIvSlider } from './StrategyIvSlider';
import { StrategyRangeSlider } from './StrategyRangeSlider';

let thaw: () => void;
beforeEach(() => {
  thaw = freezeClock();
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(600);
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(300);
});
afterEach(() => {
  cleanup();
  thaw();
  vi.restoreAllMocks();
});

const draw = (element: React.ReactElement) => {
  cleanup();
  return render(<TooltipProvider>{element}</TooltipProvider>).container;
};

const PROFILE = {
  productOpt: 'CU',
  productUnd: 'CU',
  productAlias: '沪铜',
  availableExpirations: [{ exp: '202506', expDate: '20250625' }],
};
const LEG: OptionLeg = {
  id: 'a',
  symbol: '',
  strike: 100,
  optionType: 'C',
  expiration: '202506',
  orderSide: 'buy',
  quantity: 1,
  price: 3,
};
const MARKET = createMarketData();

function Analysis({ marketDataDto = MARKET }: { marketDataDto?: typeof MARKET | null }) {
  const props = { activeProfile: PROFILE, activeExpiration: '202506', marketDataDto };
  const session = useOrderTicketStrategySession({ ...props, optionLegs: [LEG], scope: 'local' });
  return <OptionStrategyAnalysisView {...props} session={session} />;
}

it('draws the same strategy anew when its volatility changes', () => {
  const container = draw(<Analysis />);
  const getLine = () => container.querySelector('path[stroke-width="2"]')?.getAttribute('d');
  const before = getLine();
  expect(before).toMatch(/^M0,/);
  fireEvent.keyDown(screen.getByRole('slider', { name: '隐波乘数' }), { key: 'End' });
  expect(getLine()).not.toBe(before);
  expect(container.textContent).toContain('75%(25%)');
  act(() => screen.getByRole('button', { name: '重置隐波乘数为1' }).click());
  expect(getLine()).toBe(before);
});

it('says what is missing', () => {
  expect(draw(<Analysis marketDataDto={null} />).textContent).toBe('缺少必要数据，无法显示策略分析。');
});

it.each([
  [2.5, '还有2天12小时到期'],
  [3, '还有3天到期'],
  [0.01, '还有0小时到期'],
])('with %d days left: %s', (dte, text) => {
  const timestamp = Date.parse('2025-03-07T09:05:00+08:00');
  const slider = (timelineIndex: number) => (
    <StrategyDateSlider
      points={[{ timestamp, dte }]}
      timelineIndex={timelineIndex}
      onTimelineIndexChange={vi.fn()}
    />
  );
  for (const index of [-1, 0, 9]) expect(draw(slider(index)).textContent).toBe(`日期3/7 09:05${text}`);
  expect(screen.getByRole('slider').getAttribute('data-disabled')).toBe('');
});

it.each([
  [0.5, '±35%', '35'],
  [Number.NaN, '±1%', '1'],
  [0.1234, '±12.3%', '12.34'],
])('a range of %d is shown as %s', (currentValue, text, now) => {
  const range = { min: 0.01, max: 0.35, currentValue };
  const slider = <StrategyRangeSlider range={range} showTooltip={false} onRangeChange={vi.fn()} />;
  expect(draw(slider).textContent).toBe(`标的范围${text}`);
  expect(screen.getByRole('slider').getAttribute('aria-valuenow')).toBe(now);
});

it.each([
  [1.5, '隐波30%(20%)', 1],
  [1, '隐波20%', 0],
])('a multiplier of %d reads %s', (ivMultiplier, text, resets) => {
  const slider = (
    <StrategyIvSlider
      ivMultiplier={ivMultiplier}
      currentIv={0.2}
      showTooltip={false}
      onIvMultiplierChange={vi.fn()}
    />
  );
  expect(draw(slider).textContent).toContain(text);
  expect(screen.queryAllByRole('button')).toHaveLength(resets);
});
