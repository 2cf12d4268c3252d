// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { sampleInstrument, samplePosition } from '@/ctp-trading/testing/sample-records';
import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { WidgetBodyProps } from '../../ground/desk/catalogue/widget-view';
import { useWorkspaceStore } from '../../ground/desk/tabs/workspace-store';
import type { WorkspaceTab } from '../../ground/desk/tabs/workspace-tab';
import { CtpTradingContext } from '../../shared/trading/provider/trading-context';
import { createTradingCore } from '../../shared/trading/provider/trading-core';
import { LadderOrderWidget } from './LadderOrderWidget';

// The tests watch the gateway calls and the form; logging and analytics would only add calls of
// their own.
vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
vi.mock('@/analytics/product-events', () => ({ trackOrderSubmitSuccess: () => {} }));
// The drawn ladder is left out, as the tests work through the form's buttons and fields.
vi.mock('./LadderCanvas', () => ({ LadderCanvas: () => null }));

const layout = { x: 0, y: 0, w: 6, h: 12 };
/**
 * The widget's id has to be the `widgetId` that `widgetWith` passes, so that both mean the same
 * widget on the desk.
 */
const TAB = {
  id: 'tab',
  widgets: [{ id: 'ladder', type: 'ladder-order', layout, config: {} }],
} as unknown as WorkspaceTab;

beforeEach(() => {
  vi.stubGlobal('electronAPI', { invokeCtp: async () => null, sendCtp: () => {} });
  useWorkspaceStore.getState().setTabs([TAB]);
});
afterEach(() => {
  // Unmounts first, while the tab and the stubbed `electronAPI` still exist for whatever runs on
  // the way out.
  cleanup();
  useWorkspaceStore.getState().setTabs([]);
  vi.unstubAllGlobals();
});

/**
 * One core serves all the tests here, so what a test patches into its store is still there for the
 * next one.
 */
const core = createTradingCore();
core.store.applyStatePatch({
  instruments: [
    sampleInstrument(),
    sampleInstrument({ instrumentId: 'm2609', exchangeId: 'DCE', productId: 'm' }),
  ],
  isLoggedIn: true,
  wsStatus: 'connected',
  mdFrontConnected: true,
});
// Both contracts get the same quotes, so where a test sees them behave differently, the prices are
// not the reason.
core.marketDataBus.publishBatch(
  ['rb2610', 'm2609'].map(
    (instrumentId) =>
      ({
        instrumentId,
        lastPrice: 3500,
        bidPrice1: 3499,
        bidVolume1: 5,
        askPrice1: 3501,
        askVolume1: 5,
      }) as MarketTick,
  ),
);

/**
 * Yields the element without rendering it: a test can pass it to `rerender` and change the config
 * of a mounted widget, which `show` cannot do.
 */
function widgetWith(config: object, onConfigChange = vi.fn()) {
  const props = { widgetId: 'ladder', config, onConfigChange, instrumentLink: { submit: () => {} } };
  return (
    <CtpTradingContext value={core}>
      <LadderOrderWidget {...(props as unknown as WidgetBodyProps)} />
    </CtpTradingContext>
  );
}

/** The widget with this config, as it comes on the screen anew. */
function show(config: object) {
  // The old widget is unmounted, so what the new one still knows must have been kept outside the
  // component.
  cleanup();
  const onConfigChange = vi.fn();
  render(widgetWith(config, onConfigChange));
  return onConfigChange;
}

const field = (name: string) => screen.getByLabelText<HTMLInputElement>(name);
const canBuy = () => !screen.getByRole<HTMLButtonElement>('button', { name: '买入' }).disabled;

it('keeps a typed price while the widget is out of sight, and as long as its contract', () => {
  show({ selectedInstrumentId: 'rb2610' });
  fireEvent.change(field('委托价格'), { target: { value: '3480' } });
  // The same contract finds 3480 again, the other one starts empty, and coming back to the first
  // does not bring the price back.
  const shown = ['rb2610', 'm2609', 'rb2610'].map((selectedInstrumentId) => {
    show({ selectedInstrumentId });
    return field('委托价格').value;
  });
  expect(shown).toEqual(['3480', '', '']);
});

it('sends nothing while the number of lots is deleted', () => {
  show({ selectedInstrumentId: 'rb2610', volume: 20 });
  expect(canBuy()).toBe(true);
  act(() => field('手数').focus());
  fireEvent.change(field('手数'), { target: { value: '' } });
  // Leaving the field is the moment at which the old number might return; it has to stay empty.
  fireEvent.blur(field('手数'));
  expect([canBuy(), field('手数').value]).toEqual([false, '']);
  show({ selectedInstrumentId: 'rb2610', volume: 20 });
  // The config still says 20 lots, but the user has deleted them. Coming back on the screen must
  // not make that number ready to send again.
  expect(canBuy()).toBe(false);
  fireEvent.change(field('手数'), { target: { value: '3' } });
  expect(canBuy()).toBe(true);
});

it('takes a double click for one order where nobody confirms it', async () => {
  // Answers at once, so an order still under way cannot be what holds back the second click.
  const invokeCtp = vi.fn(async () => ({ success: true, clientOrderId: 'c' }));
  vi.stubGlobal('electronAPI', { invokeCtp, sendCtp: () => {} });
  act(() => core.sessionRuntime.sync(core.store.getState()));
  show({ selectedInstrumentId: 'rb2610', skipOrderConfirm: true });
  // The gateway has answered before the second half.
  for (const detail of [1, 2]) {
    // `detail` is the browser's count of clicks in a row: 1 for the first, 2 for the second half
    // of a double click. Awaiting `act` lets the answer arrive in between.
    await act(async () => fireEvent.click(screen.getByRole('button', { name: '买入' }), { detail }));
  }
  expect(invokeCtp).toHaveBeenCalledOnce();
});

it('orders nothing of the contract to which it turns between press and release', async () => {
  const invokeCtp = vi.fn(async () => ({ success: true, clientOrderId: 'c' }));
  vi.stubGlobal('electronAPI', { invokeCtp, sendCtp: () => {} });
  act(() => core.sessionRuntime.sync(core.store.getState()));
  const { rerender } = render(widgetWith({ selectedInstrumentId: 'rb2610', skipOrderConfirm: true }));
  const pressed = screen.getByRole('button', { name: '买入' });
  // The focus matters for the end of the test, where the click goes to whatever element has it
  // after the turn.
  pressed.focus();
  rerender(widgetWith({ selectedInstrumentId: 'm2609', skipOrderConfirm: true }));
  // Goes to the element that was held from before the turn, as a release of the pointer would, and
  // not to a button looked up anew.
  await act(async () => fireEvent.click(pressed, { detail: 1 }));
  expect(invokeCtp).not.toHaveBeenCalled();
  // A key comes after the one that has turned to it.
  await act(async () => fireEvent.click(document.activeElement!));
  expect(invokeCtp).toHaveBeenCalledOnce();
});

it('never opens where a choice to close does not exist', () => {
  // `CLOSETODAY` does not fit an instrument of DCE.
  const config = { selectedInstrumentId: 'm2609', offset: 'CLOSETODAY' };
  const onConfigChange = show(config);
  // The box shows only its name, 开平, and buying is blocked: falling back to another choice could
  // open a position when the user meant to close one.
  expect([canBuy(), screen.getByRole('combobox', { name: '开平' }).textContent]).toEqual([false, '开平']);
  // The stored choice is left alone, which is why it counts again as 平今 once the widget shows
  // rb2610.
  expect(onConfigChange).not.toHaveBeenCalled();
  show({ ...config, selectedInstrumentId: 'rb2610' });
  expect([canBuy(), screen.getByRole('combobox', { name: '开平' }).textContent]).toEqual([true, '平今']);
});

it('tells lots that are held short from long ones, and both when there are both', () => {
  // Replaces all positions with five lots for each given side and yields the text shown for them;
  // with none there is no such text, hence undefined.
  const held = (...sides: readonly Direction[]) => {
    const positions = Object.fromEntries(
      sides.map((posDirection) => [posDirection, samplePosition({ posDirection, position: 5 })]),
    );
    act(() => core.store.applyStatePatch({ positions }));
    return screen.queryByText(/^持仓/)?.textContent;
  };
  show({ selectedInstrumentId: 'rb2610' });
  // The entries run in order on one mounted widget. Short lots carry a minus, and long ones come
  // first even where the short position was put in before them.
  expect([held('LONG'), held('SHORT'), held('SHORT', 'LONG'), held()]).toEqual([
    '持仓 5',
    '持仓 -5',
    '持仓 5 / -5',
    undefined,
  ]);
});
