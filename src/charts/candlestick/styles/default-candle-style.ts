/*
 * Builds the default look of candles, the area chart, the price marks and the tooltip as one plain
 * record. Shared fragments are spread into it, and a key written after a fragment wins over the
 * fragment's own. Where the last price has null for a colour, the colour of the bar's change is
 * meant.
 */
import {
  againstOpen,
  Color,
  changeColors,
  faded,
  font,
  labelText,
  padding,
  textMargin,
  tooltipOffset,
} from './fragments';
import type { CandleStyle, PriceMarkStyle } from './style-types';

/**
 * A function, so that the high and the low mark get a record each and a change to one doesn't
 * reach the other.
 */
const priceMark = (): PriceMarkStyle => ({
  show: true,
  color: Color.GREY,
  textOffset: 5,
  textSize: 10,
  textFamily: 'Helvetica Neue',
  textWeight: 'normal',
});

/**
 * Body, border and wick colours are separate values: another upColor alone leaves upBorderColor
 * and upWickColor green. The legend rows are mapped from names, so 'open' becomes a row with the
 * title 'open' and the value '{open}'.
 */
export const getDefaultCandleStyle = (): CandleStyle => ({
  type: 'candle_solid',
  bar: {
    ...againstOpen,
    ...changeColors(),
    upBorderColor: Color.GREEN,
    downBorderColor: Color.RED,
    noChangeBorderColor: Color.GREY,
    upWickColor: Color.GREEN,
    downWickColor: Color.RED,
    noChangeWickColor: Color.GREY,
  },
  area: {
    lineSize: 2,
    lineColor: Color.BLUE,
    smooth: false,
    value: 'close',
    backgroundColor: [
      { offset: 0, color: faded(Color.BLUE, 0.01) },
      { offset: 1, color: faded(Color.BLUE, 0.2) },
    ],
    point: {
      show: true,
      color: Color.BLUE,
      radius: 4,
      rippleColor: faded(Color.BLUE, 0.3),
      rippleRadius: 8,
      animation: true,
      animationDuration: 1000,
    },
  },
  priceMark: {
    show: true,
    high: priceMark(),
    low: priceMark(),
    last: {
      show: true,
      ...againstOpen,
      ...changeColors(),
      line: { show: true, style: 'dashed', dashedValue: [4, 4], size: 1, color: null },
      text: { show: true, ...labelText(0, 'transparent'), backgroundColor: null },
      extendTexts: [],
    },
  },
  tooltip: {
    ...tooltipOffset,
    showRule: 'always',
    showType: 'standard',
    rect: {
      position: 'fixed',
      ...padding(4),
      offsetLeft: 4,
      offsetTop: 4,
      offsetRight: 4,
      offsetBottom: 4,
      borderRadius: 4,
      borderSize: 1,
      borderColor: '#F2F3F5',
      color: '#FEFEFE',
    },
    title: { show: true, ...font(14), color: Color.GREY, ...textMargin, template: '{ticker} · {period}' },
    legend: {
      ...font(12),
      color: Color.GREY,
      ...textMargin,
      defaultValue: 'n/a',
      template: ['time', 'open', 'high', 'low', 'close', 'volume'].map((title) => ({
        title,
        value: `{${title}}`,
      })),
    },
    features: [],
  },
});
