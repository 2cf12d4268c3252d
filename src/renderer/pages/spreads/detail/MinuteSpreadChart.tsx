import { spreadNumber } from '../../../shared/spread-matrix/rules/spread-texts';
import { DetailLoading } from '../../../shared/spread-matrix/views/blocks';
import { linePath, valueRange } from '../../../shared/spread-matrix/views/chart/plot';
import { DetailChart } from './DetailChart';
import type { MinuteRow } from './intraday-rows';

interface Props {
  data: readonly MinuteRow[];
  emptyText: string;
  lineName: string;
}

/** The spread of the day, minute by minute. */
export function MinuteSpreadChart({ data, emptyText, lineName }: Props) {
  const spreads = data.flatMap(({ spread }) => spread ?? []);
  if (spreads.length === 0) return <DetailLoading>{emptyText}</DetailLoading>;
  const marksFor = (most: number) => {
    const step = Math.max(1, Math.ceil(data.length / Math.max(1, most)));
    return data.flatMap(({ time }, at) => (at % step === 0 ? [{ at, text: time.slice(11, 16) }] : []));
  };
  return (
    <DetailChart
      label={lineName}
      span={{ low: 0, high: Math.max(1, data.length - 1) }}
      range={valueRange(spreads)}
      marksFor={marksFor}
      points={data.map((_row, index) => index)}
      tipFor={(index) => {
        const row = data[index];
        return (
          <>
            <p>观察于 {row?.time}</p>
            <p className="text-muted-foreground">{row?.note}</p>
            <p>
              {lineName} <strong className="font-mono">{spreadNumber(row?.spread)}</strong>
            </p>
          </>
        );
      }}
    >
      {({ x, y }) => (
        <path
          d={linePath(
            data.map(({ spread }, index) => ({ spread, index })),
            ({ index }) => x(index),
            ({ spread }) => (spread === null ? null : y(spread)),
          )}
          fill="none"
          strokeWidth={2}
          className="stroke-primary-ink"
        />
      )}
    </DetailChart>
  );
}
