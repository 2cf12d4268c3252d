// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { clamp, type PanelOffset, type PanelPlacement, TARVIK_COMMAND_BAR_ID } from './panel-place';
import { useDraggablePanel } from './use-draggable-panel';

afterEach(() => {
  // The boxes appended by boxed lie outside what render made, so cleanup alone would leave them. A
  // command bar left in the body would be found by its id and lower the top limit of later tests
  // from 8 to 46.
  cleanup();
  document.body.replaceChildren();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

type Box = { width: number; height: number; top?: number; scale?: number };

/**
 * The test DOM lays nothing out, so sizes are fixed by hand. Client and offset sizes are in the
 * element's own pixels, while the rectangle is as drawn: 1000 by 400 at scale 0.5 gives 500 by
 * 200.
 */
function boxed({ width, height, top = 0, scale = 1 }: Box, id = ''): HTMLElement {
  const element = Object.assign(document.createElement('div'), { id });
  for (const kind of ['client', 'offset']) {
    Object.defineProperty(element, `${kind}Width`, { value: width });
    Object.defineProperty(element, `${kind}Height`, { value: height });
  }
  element.style.setProperty('--page-scale', `${scale}`);
  element.getBoundingClientRect = () => new DOMRect(0, top, width * scale, height * scale);
  document.body.append(element);
  return element;
}
const bar = () => boxed({ width: 1000, height: 38 }, TARVIK_COMMAND_BAR_ID);

const parent: Box = { width: 1000, height: 400 };
// With the bar 38 high and a margin of 8, the top limit is 46. The centred 200 by 100 panel starts
// at 400, 150 and may reach 792, 292, hence 392, 142; upwards it gets 46 - 150 = -104. At scale
// 0.5 the bar counts as 76 parent pixels, so the limit is 84 and the offset -66. The 500 px tall
// panel may sink to 400 - 48 - 8 = 344, which is 298 below its start at 46.
it.each<[string, Box, Box, PanelPlacement, PanelOffset, PanelOffset]>([
  ['stays where it fits', { width: 200, height: 100 }, parent, 'center', { x: 40, y: 0 }, { x: 40, y: 0 }],
  [
    'stops at the edges',
    { width: 200, height: 100 },
    parent,
    'center',
    { x: 900, y: 900 },
    { x: 392, y: 142 },
  ],
  [
    'stops below the bar',
    { width: 200, height: 100 },
    parent,
    'center',
    { x: 0, y: -900 },
    { x: 0, y: -104 },
  ],
  [
    'is lowered until 48 px are left',
    { width: 9, height: 500 },
    parent,
    'top-right',
    { x: 0, y: 900 },
    { x: 0, y: 298 },
  ],
  [
    'keeps its left edge in view',
    { width: 2000, height: 9 },
    parent,
    'top-right',
    { x: 0, y: 0 },
    { x: 1024, y: 0 },
  ],
  [
    'measures in the pixels of a scaled parent',
    { width: 200, height: 100 },
    { ...parent, scale: 0.5 },
    'center',
    { x: 0, y: -900 },
    { x: 0, y: -66 },
  ],
])('a panel %s', (_name, panel, area, placement, offset, result) => {
  // It must be in the document before clamp runs, which looks it up by id.
  bar();
  expect(clamp(offset, boxed(panel), boxed(area), placement, 8)).toEqual(result);
});

function Panel({ onOffsetChange }: { onOffsetChange?: (offset: PanelOffset) => void }) {
  // Starts away from zero, so that a drag which forgot the earlier offset would show.
  const [offset, setOffset] = useState({ x: 10, y: 0 });
  const { panelRef, panelStyle, dragHandleProps } = useDraggablePanel({
    offset,
    onOffsetChange(next) {
      setOffset(next);
      onOffsetChange?.(next);
    },
    placement: 'center',
  });
  return (
    <section ref={panelRef} style={panelStyle}>
      <header {...dragHandleProps}>
        下单 <button type="button">关闭</button>
      </header>
    </section>
  );
}

it('tells its owner once where a drag ended, and none of a press on a button', () => {
  // The hook measures in a layout effect on mount and skips panels narrower than 2 px, so the
  // sizes must be in place before render.
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(1000);
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(600);
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(200);
  vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockReturnValue(100);
  const onOffsetChange = vi.fn();
  render(<Panel onOffsetChange={onOffsetChange} />);
  const pointer = (clientX: number, pointerId = 1) => ({ clientX, clientY: 5, pointerId });
  const handle = screen.getByText('下单');
  // A press that begins on a button starts no drag, so the release after it has nothing to report.
  fireEvent.pointerDown(screen.getByRole('button'), pointer(0));
  fireEvent.pointerUp(handle, pointer(50));
  fireEvent.pointerDown(handle, pointer(0));
  fireEvent.pointerMove(handle, pointer(30));
  // A second pointer must not move a panel that pointer 1 holds.
  fireEvent.pointerMove(handle, pointer(500, 2));
  // Moves change only the panel's style; the owner hears nothing before the release.
  expect(onOffsetChange).not.toHaveBeenCalled();
  fireEvent.pointerUp(handle, pointer(30));
  fireEvent.pointerMove(handle, pointer(90));
  // The start of 10 plus 30 dragged gives 40. The move to 90 came after the release and is
  // ignored.
  expect(onOffsetChange).toHaveBeenCalledExactlyOnceWith({ x: 40, y: 0 });
});

it('keeps its top in place while it grows and shrinks, wherever it was dragged', () => {
  let height = 100;
  let resize = () => {};
  // Keeps the hook's callback, so that the test decides when a resize is reported.
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(told: () => void) {
        resize = told;
      }
      observe() {}
      disconnect() {}
    },
  );
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(1000);
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(600);
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(200);
  // Reads the variable at each call, so that later heights are seen too.
  vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockImplementation(() => height);
  render(<Panel />);
  const handle = screen.getByText('下单');
  const readTop = () => {
    // Takes the last pixel value of the centred transform, which is the vertical offset.
    const [, y] = /([-\d.]+)px\)\)$/.exec(handle.parentElement!.style.transform)!;
    // The panel hangs from the middle of a parent 600 high, moved up by half its own height: 300 +
    // 0 - 50 = 250 at first.
    return 300 + Number(y) - height / 2;
  };
  const growTo = (next: number) => {
    // The new height has to be set first, because the callback measures at once.
    height = next;
    resize();
    return readTop();
  };
  // Growing by 60 adds 30 to the offset, and 300 + 30 - 80 is 250 again.
  expect([readTop(), growTo(160), growTo(80)]).toEqual([250, 250, 250]);
  fireEvent.pointerDown(handle, { clientX: 0, clientY: 0, pointerId: 1 });
  fireEvent.pointerMove(handle, { clientX: 0, clientY: 30, pointerId: 1 });
  fireEvent.pointerUp(handle, { clientX: 0, clientY: 30, pointerId: 1 });
  // The drag starts from the corrected offset of -10 and ends at 20, and the height of 80 becomes
  // the new reference. Growing to 160 then adds 40: 300 + 60 - 80 = 280.
  expect([readTop(), growTo(160)]).toEqual([280, 280]);
});
