// @vitest-environment happy-dom
import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { StrategyDefinition } from '@/strategy-core/definitions/catalog';
import { VendorStrategyAdapter } from '@/strategy-core/session/vendor-strategy-adapter';
import type { OptionItem } from '@/strategy-core/strategy/option-item';
import { createMarketData, freezeClock, JUNE } from '@/strategy-core/test-market';
import { DOUBLE_CLICK_MS } from '@/ui/double-click';
import { OptionCard } from './OptionCard';
import { useSelectedItem } from './use-selected-item';

const NO_EDITS = {
  onOptionQuantityChange: vi.fn(),
  onOptionBasisChange: vi.fn(),
  onSwitchOptionType: vi.fn(),
  onOptionExpirationChange: vi.fn(),
  onRemoveOption: vi.fn(),
};

function Legs({ legs }: { legs: readonly OptionItem[] }) {
  const selection = useSelectedItem(legs);
  return (
    <>
      {legs.map((leg) => (
        <button key={leg.key} type="button" onClick={() => selection.select(leg)}>
          {leg.symbol}
        </button>
      ))}
      <OptionCard openOptions={legs} selection={selection} availableExpirations={[]} {...NO_EDITS} />
    </>
  );
}

it('shows the card of a leg that is pressed while that of another one is open', async () => {
  vi.useFakeTimers();
  const thaw = freezeClock('2025-05-26T15:00:00+08:00');
  const adapter = new VendorStrategyAdapter(StrategyDefinition.bullCallSpread.id);
  const legs = adapter.initialize(JUNE.symbol, createMarketData()).options;
  render(<Legs legs={legs} />);
  for (const { symbol, strike } of legs) {
    const leg = screen.getByText(symbol);
    fireEvent.pointerDown(leg, { button: 0, pointerType: 'mouse' });
    fireEvent.click(leg);
    // Longer than a double click takes, whose second half closes nothing.
    await act(() => vi.advanceTimersByTimeAsync(2 * DOUBLE_CLICK_MS));
    expect(screen.getByRole('dialog').textContent).toContain(`${strike} 看涨`);
  }
  thaw();
  vi.useRealTimers();
});
