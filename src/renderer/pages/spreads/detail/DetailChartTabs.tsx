import { Segmented } from '../../../shared/spread-matrix/views/filter-parts';

export type DetailChartView = 'position' | 'years' | 'minute';

interface Props {
  view: DetailChartView;
  onChange: (view: DetailChartView) => void;
  ariaLabel: string;
  minuteLabel: string;
  axisHint: string;
}

export const DetailChartTabs = ({ view, onChange, ariaLabel, minuteLabel, axisHint }: Props) => (
  <div className="flex items-center justify-between gap-3">
    <Segmented
      aria-label={ariaLabel}
      value={view}
      onChange={onChange}
      options={[
        { value: 'position', label: '同期区间' },
        { value: 'years', label: '历年对照' },
        { value: 'minute', label: minuteLabel },
      ]}
    />
    <span className="text-2xs text-muted-foreground">{axisHint}</span>
  </div>
);
