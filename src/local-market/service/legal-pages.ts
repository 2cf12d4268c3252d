import type { ServedFile } from './http-server';

const TITLES: Readonly<Record<string, string>> = { disclaimer: '免责条款', privacy: '隐私政策' };

const pageOf = (title: string) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<title>${title}</title>
<style>body { max-width: 40rem; margin: 4rem auto; padding: 0 1rem; font: 1rem/1.7 sans-serif; color-scheme: light dark }</style>
<h1>${title}</h1>
<p>这里是本机的模拟服务，行情、账户和资金都是虚构的，数据不会离开这台电脑。</p>
<p>正式服务在这个地址提供${title}的全文。</p>
</html>
`;

/** What the help menu leads to. The texts themselves are the real service's. */
export function serveLegalPage(name: string): ServedFile {
  if (!Object.hasOwn(TITLES, name)) return undefined;
  return { type: 'text/html; charset=utf-8', content: Buffer.from(pageOf(TITLES[name]!)) };
}
