// @vitest-environment happy-dom
import { cleanup, fireEvent, render } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { useWidgetOrderShortcutStore } from '../../../shared/order-tickets/order-keys/widget-order-shortcuts';
import { WidgetOrderShortcuts } from './WidgetOrderShortcuts';

/**
 * vi.mock is moved above the imports, so whatever its factories use has to be hoisted along with
 * it.
 */
const told = vi.hoisted(() => vi.fn());
vi.mock('@/components/toast/toast', () => ({ toast: told }));
/**
 * One mutable object that the mocked hook returns on each call; a test changes its status before
 * rendering.
 */
const session = vi.hoisted(() => ({ status: 'ready' }));
vi.mock('../../../shared/trading/provider/hooks', () => ({
  useCtpSession: () => session,
  useCtpTradingState: () => [],
}));
const openTicket = vi.hoisted(() => vi.fn());
vi.mock('../../../shared/order-tickets/hosts/use-open-single-order-ticket', () => ({
  useOpenSingleOrderTicket: () => openTicket,
}));

beforeEach(() => {
  // press reads the first recorded call, so a notice left from an earlier test would be taken for
  // the new one.
  told.mockClear();
  session.status = 'ready';
  // The store is the real one and lives as long as the module, so focus and targets have to be
  // emptied by hand.
  useWidgetOrderShortcutStore.setState({ focusedWidgetId: null, targets: {} });
});
// Unmounts what was rendered, so that the component of an earlier test does not answer the next
// key as well.
afterEach(cleanup);

const SHIFT_B = { code: 'KeyB', key: 'B', shiftKey: true };

/** Presses on an element of the given markup, and tells what came of it. */
function press(markup = '<p></p>', key: KeyboardEventInit = SHIFT_B) {
  const { container } = render(
    <>
      {/* biome-ignore lint/security/noDangerouslySetInnerHtml: the markup stands in this file */}
      <div dangerouslySetInnerHTML={{ __html: markup }} />
      <WidgetOrderShortcuts />
    </>,
  );
  // Markup with data-press chooses the element that gets the key; otherwise the body gets it, and
  // the event bubbles up from there.
  const target = container.querySelector('[data-press]') ?? document.body;
  // fireEvent returns false once a handler has called preventDefault, so passedOn is true just
  // when the component left the key alone.
  const passedOn = fireEvent.keyDown(target, key);
  return { passedOn, notice: told.mock.calls[0]?.[0] as string | undefined };
}

it('asks for a widget first, and then for a contract in it', () => {
  expect(press()).toEqual({ passedOn: false, notice: '请先点击一个合约组件' });
  // The second press renders afresh, so the first rendering and its notice have to go before it.
  cleanup();
  told.mockClear();
  useWidgetOrderShortcutStore.getState().focusWidget('w');
  expect(press()).toEqual({ passedOn: false, notice: '当前组件没有选中合约' });
});

it('opens a ticket for what the focused widget shows, on the side of the key', () => {
  const { focusWidget, setTarget } = useWidgetOrderShortcutStore.getState();
  const target = { instrumentId: 'cu2611', exchangeId: 'SHFE' };
  focusWidget('w');
  setTarget('w', target);
  press('', { code: 'KeyS', key: 'S', shiftKey: true });
  // The side follows from KeyS. The fallback price and the analytics source are not compared, as
  // objectContaining accepts further fields.
  const order = { ...target, side: 'sell', defaultPriceMode: 'opponent', openCloseMode: 'AUTO_TODAY_FIRST' };
  expect(openTicket).toHaveBeenCalledExactlyOnceWith(expect.objectContaining(order));
});

// No widget is focused in these cases, so a key that got through would bring up the notice asking
// for one. Its absence, together with passedOn, shows that the handler stopped early or was not
// reached.
it.each([
  ['typed into a field', '<input data-press />', SHIFT_B, 'ready'],
  ['pressed while a dialog is open', '<div role="alertdialog"></div>', SHIFT_B, 'ready'],
  ['repeated by holding it', '', { ...SHIFT_B, repeat: true }, 'ready'],
  ['pressed with Ctrl', '', { ...SHIFT_B, ctrlKey: true }, 'ready'],
  ['pressed without a trading session', '', SHIFT_B, 'recovering'],
])('leaves a key alone that is %s', (_name, markup, key, status) => {
  session.status = status;
  expect(press(markup, key)).toEqual({ passedOn: true, notice: undefined });
});
