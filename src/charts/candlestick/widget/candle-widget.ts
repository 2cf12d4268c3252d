import { CandleAreaView } from '../view/candle-area-view';
import { CandleBarView } from '../view/candle-bar-view';
import { CandleHighLowPriceView } from '../view/candle-high-low-price-view';
import { CandleLastPriceView } from '../view/candle-last-price-view';
import { createCandlePaneViews } from '../view/main-views';
import type { DrawOwner } from './draw-widget';
import { MainWidget } from './main-widget';

/** The main area of the candles. */
export class CandleWidget extends MainWidget {
  readonly #bars = new CandleBarView(this);
  readonly #area = new CandleAreaView(this);
  readonly #highLow = new CandleHighLowPriceView(this);
  readonly #lastPrice = new CandleLastPriceView(this);

  constructor(rootContainer: HTMLElement, pane: DrawOwner) {
    super(rootContainer, pane, createCandlePaneViews);
    this.addChild(this.#bars);
  }

  protected override updateMain(ctx: CanvasRenderingContext2D): void {
    if (this.getPane().getChart().getStyles().candle.type === 'area') {
      this.drawViews(ctx, [this.#area, this.#lastPrice]);
    } else {
      this.#area.stopAnimation();
      this.drawViews(ctx, [this.#bars, this.#highLow, this.#lastPrice]);
    }
    super.updateMain(ctx);
  }

  override destroy(): void {
    this.#area.stopAnimation();
    super.destroy();
  }
}
