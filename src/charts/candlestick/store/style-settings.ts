/*
 * Holds one styles object that is changed in place, so whoever got it from `getStyles` sees later
 * changes. Setting styles merges them in and, when the extended texts are among them, also
 * rebuilds the intervals that redraw the candles.
 */
import type { StylesInput } from '../options';
import { getDefaultStyles } from '../styles/default-styles';
import type { Styles } from '../styles/style-types';
import { getStyles as getRegisteredStyles } from '../styles/theme-styles';
import { merge } from '../utils/merge';

/** How the chart looks. */
export function createStyleSettings({ redrawCandles }: { redrawCandles: () => void }) {
  const styles = getDefaultStyles();
  const timers: ReturnType<typeof setInterval>[] = [];

  // `splice(0)` empties the list while handing over its timers, so a second call finds nothing to
  // clear.
  function stopExtendTexts(): void {
    for (const timer of timers.splice(0)) clearInterval(timer);
  }

  /** Texts that change by themselves, such as a countdown, are drawn anew in their own rhythm. */
  function restartExtendTexts(): void {
    stopExtendTexts();
    const texts = styles.candle.priceMark.last.extendTexts;
    // One timer for each distinct interval: shown texts at 1000, 1000 and 5000 ms need two. Hidden
    // texts and those without an interval get none.
    const intervals = new Set(
      texts.filter(({ show }) => show).map(({ updateInterval = 0 }) => updateInterval),
    );
    for (const interval of intervals) {
      if (interval > 0) timers.push(setInterval(redrawCandles, interval));
    }
  }

  return {
    stopExtendTexts,

    getStyles: (): Styles => styles,

    /** Laid over the present styles; a registered name changes only what it sets. */
    setStyles(value: StylesInput): void {
      const given = typeof value === 'string' ? getRegisteredStyles(value) : value;
      // A name that yields no registered styles changes nothing.
      if (!given) return;
      merge(styles, given);
      const legends = given.candle?.tooltip?.legend?.template;
      if (Array.isArray(legends)) {
        styles.candle.tooltip.legend.template = [
          ...legends,
        ] as Styles['candle']['tooltip']['legend']['template'];
      }
      const extendTexts = given.candle?.priceMark?.last?.extendTexts;
      if (extendTexts) {
        // Cuts off what a longer former list would leave behind: one text given over three leaves
        // one.
        styles.candle.priceMark.last.extendTexts.length = extendTexts.length;
        restartExtendTexts();
      }
    },
  };
}
