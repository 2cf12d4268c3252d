import { isRecord, readFields, readList, toFigureOrNull, toTextOrNull } from '@/shared-core/records';
import type { PositionRankDetails, PositionRankProductList, PositionRankSeries } from './seats-contract';

type Fields = Readonly<Record<string, unknown>>;

const listOf = (list: unknown): readonly unknown[] => (Array.isArray(list) ? list : []);

export const readProducts = (products: unknown): PositionRankProductList['products'] =>
  readList(products, (entry) => {
    const product = toTextOrNull(entry.product);
    const codes = listOf(entry.codes)
      .map(toTextOrNull)
      .filter((code) => code !== null);
    if (product === null || codes.length === 0) return null;
    const { product_alias, exchange_name } = readFields(
      entry,
      ['product_alias', 'exchange_name'],
      toTextOrNull,
    );
    return {
      product,
      codes,
      product_alias: product_alias ?? product,
      exchange_name: exchange_name ?? '其他',
    };
  });

/** A ranking that was not published whole would show members without their lots. */
function readSeries(series: unknown): PositionRankSeries | null {
  if (!isRecord(series) || !isRecord(series.style)) return null;
  const lots = listOf(series.current).map(toFigureOrNull);
  const members = listOf(series.brokers).flatMap((name, index) => {
    const [broker, current = null] = [toTextOrNull(name), lots[index]];
    return broker === null || current === null ? [] : [{ broker, current, index }];
  });
  if (members.length === 0) return null;
  const figures = (list: unknown) => members.map(({ index }) => toFigureOrNull(listOf(list)[index]));
  const { title, seriesName } = readFields(series.style, ['title', 'seriesName'], toTextOrNull);
  return {
    brokers: members.map(({ broker }) => broker),
    current: members.map(({ current }) => current),
    change: figures(series.change),
    increase: figures(series.increase),
    decrease: figures(series.decrease),
    style: { title: title ?? '', seriesName: seriesName ?? '持仓' },
  };
}

export const readRankings = (details: Fields): PositionRankDetails => ({
  ...readFields(details, ['futureName', 'tradingDay'], (value) => toTextOrNull(value) ?? ''),
  ...readFields(
    details,
    ['net_long_rank_chart', 'net_short_rank_chart', 'long_rank_chart', 'short_rank_chart'],
    readSeries,
  ),
});
