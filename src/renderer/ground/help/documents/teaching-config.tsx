import { ChartLineIcon, CircleQuestionMarkIcon, LayersIcon } from 'lucide-react';
import { getServiceSettings } from '@/bridge';
import type { DocContent, DocItem } from './doc-tree';
import { teachingDocs } from './teaching-docs';

export type TeachingConfig = {
  docsData: readonly DocItem[];
  /** What the teaching page shows when its address names nothing in the tree. */
  defaultActiveId: string;
};

const TUTORIAL_TITLES = [
  '01-今日热点模块',
  '02-市场总览页面',
  '03-行情轻量版',
  '04-行情高级版',
  '05-波动率曲面',
  '06-期权异动',
  '07-隐波涨速',
  '08-策略优选器',
  '09-盯盘神器-波动率云图',
  '10-T型报价曲线模式',
];

/** The service keeps each film under the entry's id. */
const filmOf = (id: string) => `${getServiceSettings().webOrigin}/films/${id}`;

const tutorialVideos = TUTORIAL_TITLES.map((title, index): DocContent => {
  const id = `tutorial-${index + 1}`;
  return { id, title, resources: [{ type: 'video', url: filmOf(id), title }] };
});

const toDocument = ([id, title, key]: readonly [string, string, keyof typeof teachingDocs]): DocContent => ({
  id,
  title,
  resources: [{ type: 'doc', content: teachingDocs[key] }],
});

const docsData: readonly DocItem[] = [
  {
    id: 'tutorials',
    title: '新手教程',
    icon: <ChartLineIcon className="size-4" />,
    contents: tutorialVideos,
  },
  {
    id: 'docs',
    title: '页面文档',
    icon: <LayersIcon className="size-4" />,
    contents: (
      [
        ['doc-3', '行情轻量版', 'lightChart'],
        ['doc-4', '行情高级版', 'advancedChart'],
      ] as const
    ).map(toDocument),
  },
  {
    id: 'faq',
    title: '常见问题',
    icon: <CircleQuestionMarkIcon className="size-4" />,
    contents: (
      [
        ['impliedVolatility', '如何计算隐含波动率？', 'impliedVolatility'],
        ['callPutSameIv', '为什么同一行权价下的C和P合约隐波应该相同？', 'callPutSameIv'],
        ['expectedMove', '什么是预期波动线？', 'expectedMove'],
        ['futuresVsIndex', '标的行情应该展示期货还是指数？', 'futuresVsIndex'],
        ['expiryIvUpdatePolicy', '为何到期当天下午不再更新隐波？', 'expiryIvUpdatePolicy'],
        ['atmIvVsVix', '为何展示平值隐波而不是VIX？', 'atmIvVsVix'],
        ['optionMainMonth', '品种主力月份如何确定？', 'optionMainMonth'],
      ] as const
    ).map(toDocument),
  },
];

/** The tree of the teaching pages, which the search reads too. */
export const tarvikTeachingConfig: TeachingConfig = { docsData, defaultActiveId: 'doc-3' };
