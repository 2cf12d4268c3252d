/*
 * Shows the percent badge for a rise, a fall, zero and a value that is not a number, then the buy
 * and sell buttons with no side, one side and both sides disabled; clicks go to an empty handler.
 */
import { ChangePercentBadge } from '@/renderer/ground/figures/ChangePercentBadge';
import { TradeSideButtons } from '@/renderer/shared/order-tickets/panel/TradeSideButtons';
import { Sample } from '../Sample';

const ignore = () => {};

function Content() {
  return (
    <>
      <Sample label="Change in percent">
        {[1.234, -1.234, 0, Number.NaN].map((value) => (
          <ChangePercentBadge key={value} value={value} />
        ))}
      </Sample>
      <Sample label="Buy and sell; one side, both disabled">
        <TradeSideButtons onSideClick={ignore} />
        <TradeSideButtons onSideClick={ignore} disabledSides={{ sell: true }} />
        <TradeSideButtons onSideClick={ignore} disabledSides={{ buy: true, sell: true }} />
      </Sample>
    </>
  );
}

export const section = { title: 'Order parts', Content };
