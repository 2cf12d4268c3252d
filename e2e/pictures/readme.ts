import type { Camera } from './camera';
import { CHAIN } from './portal';
import { chooseStrategy } from './strategy';

/** What a reader of the project sees first. */
export async function takeReadme(camera: Camera): Promise<void> {
  await camera.size(1440, 900);
  await camera.open('/workspace', '行权价');
  await camera.click('text=期权交易');
  await camera.click(`${CHAIN} >> text=主`);
  await camera.save('desk.png');
  await camera.open('/gex/lens/M2609', '关卡所属月份');
  await camera.click('text=/^1月$/');
  await camera.save('gamma.png');
  await camera.open('/strategy/builder/M2609', '策略下单');
  await camera.click('text=图表');
  await chooseStrategy(camera, '铁鹰式期权');
  await camera.save('builder.png');
}
