import { type Camera, PAGE } from './camera';

const capability = (name: string) => `public-api/capability-${name}.png`;

/** The widget on the desk. */
export const CHAIN = '.grid-stack-item:has-text("T型报价")';

/** The app's own pages as the page of the public data API shows them. */
export async function takePortal(camera: Camera): Promise<void> {
  await camera.size(1180, 760);
  await camera.open('/volatility/analysis/M', '叠加历史隐波');
  await camera.save(capability('volatility'), PAGE);
  await camera.open('/future/analysis/CU', '沪铜');
  await camera.save(capability('quotes'), PAGE);
  await camera.open('/flow/option-flow', '期权合约');
  await camera.save(capability('flow'), PAGE);
  await camera.open('/gex/lens', '关卡所属月份');
  await camera.save(capability('gex'), PAGE);
}

/** The option chain of the trading desk, for whoever is logged in to trading. */
export async function takeDesk(camera: Camera): Promise<void> {
  await camera.size(2000, 1400);
  await camera.open('/workspace', '行权价');
  await camera.click(`${CHAIN} >> text=主`);
  await camera.save(capability('option-chain'), CHAIN);
}
