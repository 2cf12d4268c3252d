import { type Camera, PAGE } from './camera';

const CARD = '[aria-label="查看 IF202606 行情"]';
const DIALOG = '[role=dialog]';
const CLOUD_PRODUCT = 'article[data-product-id=IO]';
/** Two beside each other are as wide as the help's text. */
const NEIGHBOURS = ['article[data-product-id=IO]', 'article[data-product-id=HO]'];

/** The pictures of the help about volatility curves. */
export async function takeVolatility(camera: Camera): Promise<void> {
  const { page } = camera;
  await camera.size(1240, 900);
  await camera.open('/volatility/analysis/IF', '叠加历史隐波');
  await camera.save('teaching/atmvTermStructure.png', 'section[aria-label=平值隐波]');
  await camera.save('teaching/skewTermStructure.png', 'section[aria-label=偏度]');
  await camera.save('teaching/atmvAndSkew.png', CARD);
  await camera.save('teaching/skewPositive.png', CARD);

  await camera.click(`${CARD} [aria-label=展开图表]`);
  await camera.save('teaching/volatilityCurve.png', DIALOG);
  const box = (await camera.find(`${DIALOG} canvas`).boundingBox())!;
  await page.mouse.move(box.x + box.width * 0.66, box.y + box.height * 0.8);
  await camera.save('teaching/openInterestTooltip.png', DIALOG);
  await camera.press('Escape');

  await camera.click('text=叠加历史隐波');
  for (const index of [1, 3, 5]) await page.locator(`${DIALOG} [role=checkbox]`).nth(index).click();
  await camera.press('Escape');
  await camera.save('teaching/historicalVolatilitySurface.png', CARD);
  await camera.click('text=3D');
  await camera.save(
    'teaching/volatilitySurface3d.png',
    `${PAGE} main > div > div:nth-child(2) > div:nth-child(2)`,
  );
  await camera.click('text=2D');

  await camera.open('/volatility/analysis/M', '叠加历史隐波');
  await camera.save('teaching/skewNegative.png', '[aria-label="查看 M202609 行情"]');
}

/** The pictures of the volatility cloud's help. */
export async function takeCloud(camera: Camera): Promise<void> {
  await camera.size(1240, 760);
  await camera.open('/volatility/cloud', '行权价排序');
  await showChanges(camera);
  await camera.save('teaching/cloudmap-diff.png', ...NEIGHBOURS);
  await camera.save(
    'teaching/cloudmap-controls.png',
    'article[data-product-id=PB]',
    '[aria-label=隐藏涨速边框]',
  );
  await camera.click(`${CLOUD_PRODUCT} canvas`);
  await camera.save('teaching/cloudmap-surface-detail.png', DIALOG);
  await camera.press('Escape');
  await camera.click(`${CLOUD_PRODUCT} header >> text=/%/`);
  await camera.save('teaching/cloudmap-underlying-intraday.png', DIALOG);
  await camera.press('Escape');
  await camera.click('[aria-label=切换到今日波动率]');
  await camera.save('teaching/cloudmap-today.png', ...NEIGHBOURS);
}

/** The cloud shows what volatilities have changed by, or what they are today; it remembers which. */
export async function showChanges(camera: Camera): Promise<void> {
  const toToday = camera.page.locator('[aria-label=切换到今日波动率]');
  if (!(await toToday.isVisible())) await camera.click('[aria-label^=切换到]');
}
