// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { createRef, useState } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { createValueSource } from '../../../shared/candles/values/value-source';
import { readPriceScale } from './price-scale';
import { TradePrompt } from './TradePrompt';
import { STILL_CHART } from './testing/still-chart';
import type { TradeView } from './use-trade-view';

afterEach(cleanup);

const view = { scale: createValueSource(readPriceScale(STILL_CHART)) } as unknown as TradeView;
const pick = { price: 3500, right: 0, y: 0 };
const onTrade = vi.fn(() => false);

function Prompt() {
  const [isLocked, setLocked] = useState(false);
  return (
    <TradePrompt
      view={view}
      pick={pick}
      isLocked={isLocked}
      onTrade={onTrade}
      containerRef={createRef()}
      priceStep={1}
      onLock={() => setLocked(true)}
      onDismiss={() => {}}
    />
  );
}

it('takes the second half of a double click for no choice of a side', () => {
  render(<Prompt />);
  fireEvent.click(screen.getByRole('button', { name: /创建订单/ }), { detail: 1 });
  const sell = screen.getByRole('button', { name: '卖出当前合约' });
  fireEvent.click(sell, { detail: 2 });
  expect(onTrade).not.toHaveBeenCalled();
  fireEvent.click(sell, { detail: 1 });
  expect(onTrade).toHaveBeenCalledWith('sell', 3500);
});
