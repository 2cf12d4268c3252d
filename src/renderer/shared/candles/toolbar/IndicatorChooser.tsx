import type { ReactNode } from 'react';
import { Button } from '@/ui/Button';
import { Checkbox } from '@/ui/Checkbox';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { FormulaIcon } from '../../../ground/icons/feature-icons';
import { CHART_INDICATORS, type ChartIndicator } from '../settings/chart-indicators';
import { IndicatorParameters } from './IndicatorParameters';

export interface IndicatorChooserProps {
  indicators: readonly string[];
  showAtmv: boolean;
  indicatorParams: Readonly<Record<string, readonly number[]>>;
  onIndicatorChange: (id: string, enabled: boolean) => void;
  onShowAtmvChange: (on: boolean) => void;
  onParamsChange: (id: string, values: number[]) => void;
}

interface RowProps {
  label: string;
  name: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
  children?: ReactNode;
}

const Row = ({ label, name, checked, onChange, children }: RowProps) => (
  <div className="flex h-7 items-center rounded-sm pl-2 hover:bg-accent">
    {/* biome-ignore lint/a11y/noLabelWithoutControl: the check box is a control of its own kind */}
    <label className="flex min-w-0 flex-1 items-center gap-2">
      <Checkbox
        aria-label={`${label} ${name}`}
        checked={checked}
        onCheckedChange={(next) => onChange(next === true)}
      />
      <span className="w-10 font-semibold">{label}</span>
      <span className="text-muted-foreground">{name}</span>
    </label>
    {children}
  </div>
);

/** Which indicators the chart draws over its candles, and which below them. */
export function IndicatorChooser(props: IndicatorChooserProps) {
  const { indicators, indicatorParams, showAtmv, onIndicatorChange } = props;
  const row = ({ id, label, nameZh, params }: ChartIndicator) => {
    const checked = indicators.includes(id);
    return (
      <Row
        key={id}
        label={label}
        name={nameZh}
        checked={checked}
        onChange={(enabled) => onIndicatorChange(id, enabled)}
      >
        {checked && params.length > 0 && (
          <IndicatorParameters id={id} values={indicatorParams[id] ?? params} onSave={props.onParamsChange} />
        )}
      </Row>
    );
  };
  const section = (title: string, placement: ChartIndicator['placement'], first?: ReactNode) => (
    <section className="grid">
      <h3 className="px-2 py-1.5 text-2xs text-muted-foreground">{title}</h3>
      {first}
      {CHART_INDICATORS.filter((one) => one.placement === placement).map(row)}
    </section>
  );
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button variant="ghost" size="icon-mini" aria-label="添加或移除图表指标" title="指标">
          <FormulaIcon />
        </Button>
      </PopoverTrigger>
      <PopoverContent
        align="end"
        className="w-56 p-1 text-xs"
        onCloseAutoFocus={(event) => event.preventDefault()}
      >
        {section(
          '主图指标',
          'main',
          <Row label="ATMV" name="平值隐波" checked={showAtmv} onChange={props.onShowAtmvChange} />,
        )}
        {section('副图指标', 'sub')}
      </PopoverContent>
    </Popover>
  );
}
