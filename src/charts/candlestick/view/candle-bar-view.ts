import type { Bar, Neighbours } from '../bar';
import type { CandleBarStyle, CandleType } from '../styles/style-types';
import { View } from './view';

export type CandleBarOptions = {
  yAxisId: string;
  type: CandleType;
  /** Colours by rule, or worked out for every bar. */
  styles:
    | CandleBarStyle
    | ((data: Neighbours<Bar>) => { color: string; borderColor: string; wickColor: string });
};

/** One candle a bar. */
export class CandleBarView extends View {
  /** What to draw and against which y-axis; none draws nothing. */
  protected getCandleBarOptions(): CandleBarOptions | null {
    const pane = this.getWidget().getPane();
    const yAxisId = pane.getDefaultYAxisId();
    if (yAxisId === null) return null;
    const { type, bar } = pane.getChart().getStyles().candle;
    return { yAxisId, type, styles: bar };
  }

  protected override drawImp(_ctx: CanvasRenderingContext2D): void {
    // The drawing follows with the panes.
  }
}
