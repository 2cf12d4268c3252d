import { UpdateLevel } from '../constants';
import type { LayoutFlags } from '../contract';
import type { ChartBox } from './chart-box';
import { RELAYOUT_ALL } from './relayout';

type FitNeeds = {
  box: ChartBox;
  /** As the chart is laid out; kept up to date here. */
  size: { width: number; height: number };
  layout: (flags: LayoutFlags) => void;
  updatePane: (level: UpdateLevel) => void;
};

/** Keeps a chart as large as its element, and sharp wherever that lies. */
export function fitToBox({ box, size, layout, updatePane }: FitNeeds) {
  function resize(): void {
    box.measure();
    Object.assign(size, box.getSize());
    layout({ ...RELAYOUT_ALL, secondMeasureWidth: true });
  }
  const endFit = box.watch(() => {
    const { width, height } = box.getSize();
    if (width !== size.width || height !== size.height) resize();
    else if (box.measure()) updatePane(UpdateLevel.All);
  });
  return { resize, endFit };
}
