import { type Camera, PAGE } from './camera';

const HEADER = `${PAGE} header`;
const CHART = 'section[aria-label=行情图表]';

/** The pictures of the light chart's help, and the one of the advanced chart's. */
export async function takeCharts(camera: Camera): Promise<void> {
  const { page } = camera;
  await camera.size(1240, 760);
  await camera.open('/chart/light/M202609', '行情图表');
  await camera.save('teaching/lightChartOverview.png', PAGE);
  await camera.save('teaching/symbolHeader.png', HEADER);
  await camera.save(
    'teaching/expirationSelector.png',
    `${HEADER} button:has-text("2605")`,
    `${HEADER} button:has-text("2701")`,
  );
  await camera.save('teaching/indicatorsPanel.png', '[data-slot=option-metrics]');
  await camera.save('teaching/minuteChart.png', CHART);
  await camera.click(`${CHART} >> text=日K`);
  await camera.click(`${CHART} [title=K线]`);
  await camera.click(`${CHART} [role=switch]`);
  await camera.save('teaching/candlestickChart.png', CHART);
  await camera.click(`${CHART} [role=switch]`);

  await camera.press('/');
  const search = '[role=dialog]';
  await camera.film(
    'teaching/chooseSymbol.webp',
    [search],
    [...'hutong'].map((letter) => () => page.keyboard.type(letter)),
  );
  await camera.press('Escape');

  await camera.open('/chart/advanced', '自动缩放');
  await camera.save('teaching/tradingviewChart.png', PAGE);
}
