import type { ServedFile } from './http-server';
import { plainPage } from './plain-page';

const TITLES: Readonly<Record<string, string>> = { disclaimer: '免责条款', privacy: '隐私政策' };

/** What the help menu leads to. The texts themselves are the real service's. */
export function serveLegalPage(name: string): ServedFile {
  if (!Object.hasOwn(TITLES, name)) return undefined;
  const title = TITLES[name]!;
  return plainPage(
    title,
    `<p>这里是本机的模拟服务，行情、账户和资金都是虚构的，数据不会离开这台电脑。</p>
<p>正式服务在这个地址提供${title}的全文。</p>`,
  );
}
