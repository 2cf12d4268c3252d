import { type Camera, PAGE } from './camera';
import { showChanges } from './volatility';

const HEADER_CARD = '[data-slot=page] main > div:nth-child(2)';

/** What the tutorial films show beside the pictures of the help. */
export async function takeFilms(camera: Camera): Promise<void> {
  const { page } = camera;
  await camera.size(1180, 720);
  await camera.open('/market', '价波概览');
  for (const pause of await page.locator('[aria-label=暂停轮播]').all()) await pause.click();
  await camera.save('films/hot-cards.webp', HEADER_CARD);
  await camera.save('films/market-table.webp', PAGE);
  await camera.click('text=四象限');
  await camera.save('films/market-quadrants.webp', PAGE);
  await camera.click('text=表格');

  await camera.open('/flow/option-flow', '期权合约');
  await camera.save('films/option-flow.webp', PAGE);
  await camera.click('text=高级筛选');
  await camera.save('films/option-flow-filter.webp', PAGE);
  await camera.click('text=高级筛选');

  await camera.open('/strategy/optimizer/M2609', '目标价格');
  await camera.save('films/optimizer.webp', PAGE);
  await camera.click(`${PAGE} >> text=大涨大跌`);
  await camera.save('films/optimizer-view.webp', PAGE);

  await camera.open('/chart/light/M2609', '行情图表');
  await camera.click('text=T型报价');
  await camera.click(`${PAGE} :text-is("表格")`);
  await camera.save('films/chain-table.webp', PAGE);
  await camera.click(`${PAGE} :text-is("曲线")`);
  await camera.save('films/chain-curve.webp', PAGE);
  await camera.click(`${PAGE} :text-is("表格")`);
  await camera.click('text=行情图表');

  await camera.open('/volatility/cloud', '行权价排序');
  await showChanges(camera);
  await camera.save('films/cloud.webp', PAGE);
  await camera.click('[aria-label=显示缩略图]');
  await camera.save('films/cloud-map.webp', PAGE);
}
