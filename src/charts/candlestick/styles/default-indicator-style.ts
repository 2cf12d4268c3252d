/*
 * Builds the default look of indicator figures and their tooltip. Bars, circles and texts get a
 * list with one style each, while lines get one style for each colour in LINE_COLORS.
 */
import {
  againstOpen,
  border,
  Color,
  changeColors,
  font,
  labelText,
  padding,
  textMargin,
  tooltipOffset,
} from './fragments';
import type { IndicatorBarStyle, IndicatorStyle } from './style-types';

const LINE_COLORS = ['#FF9600', '#935EBD', Color.BLUE, '#E11D74', '#01C5C4'];

/**
 * Called once for the bars and once for the circles, so the two share neither a record nor its
 * dash list. The up and down colours are faded to 0.7; the one for no change stays solid.
 */
const bar = (): IndicatorBarStyle => ({
  style: 'fill',
  borderStyle: 'solid',
  borderSize: 1,
  borderDashedValue: [2, 2],
  ...changeColors(0.7),
});

export const getDefaultIndicatorStyle = (): IndicatorStyle => ({
  ohlc: { ...againstOpen, ...changeColors(0.7) },
  bars: [bar()],
  lines: LINE_COLORS.map((color) => ({ style: 'solid', smooth: false, size: 1, dashedValue: [2, 2], color })),
  circles: [bar()],
  texts: [
    {
      ...padding(0),
      style: 'fill',
      ...font(12),
      color: Color.BLUE,
      ...border(0, 'transparent'),
      borderRadius: 0,
      backgroundColor: 'transparent',
    },
  ],
  lastValueMark: { show: false, text: { show: false, ...labelText(0, 'transparent') } },
  tooltip: {
    ...tooltipOffset,
    showRule: 'always',
    showType: 'standard',
    title: { show: true, showName: true, showParams: true, ...font(12), color: Color.GREY, ...textMargin },
    legend: { ...font(12), color: Color.GREY, ...textMargin, defaultValue: 'n/a' },
    features: [],
  },
});
