const enUS = {
  time: 'Time: ',
  open: 'Open: ',
  high: 'High: ',
  low: 'Low: ',
  close: 'Close: ',
  volume: 'Volume: ',
  turnover: 'Turnover: ',
  change: 'Change: ',
  second: 'S',
  minute: '',
  hour: 'H',
  day: 'D',
  week: 'W',
  month: 'M',
  year: 'Y',
};

const zhCN: typeof enUS = {
  time: '时间：',
  open: '开：',
  high: '高：',
  low: '低：',
  close: '收：',
  volume: '成交量：',
  turnover: '成交额：',
  change: '涨幅：',
  second: '秒',
  minute: '',
  hour: '小时',
  day: '天',
  week: '周',
  month: '月',
  year: '年',
};

const locales = new Map(
  Object.entries({ 'zh-CN': zhCN, 'en-US': enUS }).map(([name, texts]) => [
    name,
    new Map(Object.entries(texts)),
  ]),
);

export const getSupportedLocales = (): string[] => [...locales.keys()];

/** The key itself when the locale has no text for it. */
export const i18n = (key: string, locale: string): string => locales.get(locale)?.get(key) ?? key;
