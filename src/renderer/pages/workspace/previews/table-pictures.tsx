import type { PictureProps } from './Picture';
import { type PictureColumn, TablePicture } from './TablePicture';

const middle = (x: number): PictureColumn => ({ x, align: 'middle' });
const end = (x: number): PictureColumn => ({ x, align: 'end' });

const POSITION_COLUMNS = [middle(70), middle(98), end(160)];

export const SvgPositionsPreview = (props: PictureProps) => (
  <TablePicture
    {...props}
    columns={POSITION_COLUMNS}
    rows={[
      ['IM2608', '买', '2', '+1,286.40'],
      ['AU2609', '卖', '5', '-438.20'],
      ['PL610', '买', '3', '+216.00'],
      ['SR609', '卖', '8', '-92.50'],
    ]}
  />
);

export const SvgCombinationPositionsPreview = (props: PictureProps) => (
  <TablePicture
    {...props}
    columns={[middle(94), middle(110), end(160)]}
    rows={[
      ['IPS FG701&SA701', '买', '2', '+120.00'],
      ['IPS TA611&PF611', '卖', '5', '-280.00'],
      ['SPD CY611&CY612', '卖', '3', '-1,950.00'],
      ['SPD TA611&TA701', '买', '8', '+10.00'],
    ]}
  />
);

export const SvgOrdersPreviews = (props: PictureProps) => (
  <TablePicture
    {...props}
    columns={[middle(58), end(120), end(160)]}
    rows={[
      ['IM2608', '买开', '7001.40', ['已报', 'var(--preview-pending)']],
      ['AU2609', '卖开', '884.50', ['部成', 'var(--preview-partial)']],
      ['PL610', '买平', '7409.00', ['已成', 'var(--preview-loss)']],
      ['SR609', '卖平', '5143.00', ['已撤', 'var(--preview-cancelled)']],
    ]}
  />
);

export const SvgTradesPreview = (props: PictureProps) => (
  <TablePicture
    {...props}
    columns={[middle(58), end(120), end(160)]}
    rows={[
      ['IM2608', '买开', '7001.20', '2 手'],
      ['AU2609', '卖开', '884.42', '1 手'],
      ['PL610', '买平', '7408.80', '3 手'],
      ['SR609', '卖平', '5142.50', '5 手'],
    ]}
  />
);

export const SvgInfoRatePreview = (props: PictureProps) => (
  <TablePicture
    {...props}
    columns={[end(82), end(120), end(160)]}
    rows={[
      ['IM2608', '124', '18', ['0.18', 'var(--preview-loss)']],
      ['AU2609', '86', '24', ['0.42', 'var(--preview-loss)']],
      ['PL610', '203', '71', ['0.86', 'var(--preview-pending)']],
      ['SR609', '158', '92', ['1.24', 'var(--preview-gain)']],
    ]}
  />
);

export const SvgWatchlistPreview = (props: PictureProps) => (
  <TablePicture
    {...props}
    columns={[end(88), end(124), end(160)]}
    rows={[
      ['中证1000期货', '7001.4', '-206.4', '-2.86%'],
      ['丙烯', '7409', '+41.0', '+0.56%'],
      ['钯', '303.7', '-3.75', '-1.22%'],
      ['白糖', '5143', '-26.0', '-0.50%'],
    ]}
  />
);

export const SvgPositionRiskPreview = (props: PictureProps) => (
  <TablePicture
    {...props}
    fontSize={6.2}
    rule="currentColor"
    columns={[end(84), end(112), end(136), end(160)]}
    rows={[
      ['中证1000', '+12,860', '+286.4', '+18.6', '-64.2'],
      ['MO2608-C-6800', '+8,420', '+184.2', '+18.6', '-64.2'],
      ['黄金', '-1,280', '-42.8', '0.0', '0.0'],
      ['au2609', '-1,280', '-42.8', '0.0', '0.0'],
    ]}
  />
);
