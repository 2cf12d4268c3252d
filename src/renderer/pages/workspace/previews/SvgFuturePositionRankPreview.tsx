/*
 * Draws a sample ranking as horizontal bars, each a pale full track with a colored part over it in
 * proportion to the share.
 */
import { Picture, type PictureProps } from './Picture';

/**
 * Shares run from 0 to 1 and are listed from largest to smallest, since the rows are drawn in this
 * order.
 */
const BROKERS = [
  { name: '中信期货', share: 0.92 },
  { name: '国泰君安', share: 0.72 },
  { name: '东证期货', share: 0.56 },
  { name: '华泰期货', share: 0.41 },
  { name: '银河期货', share: 0.31 },
  { name: '永安期货', share: 0.25 },
];
/**
 * The full length of a bar: a share of 0.25 fills 59 units.
 */
const TRACK = 236;

export const SvgFuturePositionRankPreview = (props: PictureProps) => (
  <Picture {...props} viewBox="0 47 320 156">
    {BROKERS.map(({ name, share }, row) => {
      // The middle of the row. The last one lies at 62 + 5 * 25.2 = 188, within the view box that
      // ends at 203.
      const y = 62 + row * 25.2;
      return (
        <g key={name}>
          <text x={12} y={y + 3.5} fontSize={13} fill="var(--preview-cancelled)">
            {name}
          </text>
          <rect x={74} y={y - 5} width={TRACK} height={10} rx={5} fill="currentColor" fillOpacity={0.12} />
          <rect x={74} y={y - 5} width={TRACK * share} height={10} rx={5} fill="var(--preview-price)" />
        </g>
      );
    })}
  </Picture>
);
