import { memo, type ReactNode } from 'react';
import { ActionTip } from '@/components/values/ActionTip';
import { TooltipContents } from '@/renderer/ground/shortcuts/help-texts';
import {
  GREEK_LABELS,
  GREEK_OUTPUT_COLORS,
  GREEK_OUTPUT_TYPE_MAP,
  GREEK_SYMBOLS,
  type GreekKey,
} from '@/strategy-core/display/greek-tables';
import {
  getMetricDisplay,
  getNormalMetricColor,
  NORMAL_METRIC_TOOLTIP_KEYS,
  type NormalMetricKey,
} from '@/strategy-core/display/strategy-metrics';

type TileProps = { name: ReactNode; value: string; color?: string };

/** A figure under its name. Several break-evens may take two lines: a figure is never cut. */
function Tile({ name, value, color }: TileProps) {
  return (
    <div className="flex min-w-0 flex-col items-center gap-0.5 px-1.5 py-1 text-center">
      {name}
      <b className="text-xs leading-4 tabular-nums" style={{ color }}>
        {value}
      </b>
    </div>
  );
}

const Name = ({ help, children }: { help?: string; children: ReactNode }) => (
  <ActionTip
    triggerClassName="whitespace-nowrap gap-1 text-2xs text-muted-foreground"
    trigger={children}
    content={help}
    triggerMode="icon"
  />
);

const UNKNOWN = '--';

// Names stay while their figures change many times a second.

const GreekName = memo(function GreekName({ greekKey, showTooltip }: Omit<GreekMetricProps, 'value'>) {
  return (
    <Name help={showTooltip ? TooltipContents[`strategy_${greekKey}`] : undefined}>
      <b style={{ color: GREEK_OUTPUT_COLORS[GREEK_OUTPUT_TYPE_MAP[greekKey]] }}>{GREEK_SYMBOLS[greekKey]}</b>
      ${GREEK_LABELS[greekKey]}
    </Name>
  );
});

const NormalName = memo(function NormalName({
  metricKey,
  label,
  showTooltip,
}: Omit<NormalMetricProps, 'value'> & { label: string }) {
  return (
    <Name help={showTooltip ? TooltipContents[NORMAL_METRIC_TOOLTIP_KEYS[metricKey]] : undefined}>
      {label}
    </Name>
  );
});

type GreekMetricProps = { greekKey: GreekKey; value: string; showTooltip?: boolean };

export const GreekMetric = memo(function GreekMetric({
  greekKey,
  value,
  showTooltip = false,
}: GreekMetricProps) {
  const color = value.startsWith('+') ? 'var(--zent-red)' : 'var(--zent-green)';
  return (
    <Tile
      name={<GreekName greekKey={greekKey} showTooltip={showTooltip} />}
      value={value}
      color={value === UNKNOWN ? undefined : color}
    />
  );
});

type NormalMetricProps = { metricKey: NormalMetricKey; value: string; showTooltip?: boolean };

export const NormalMetric = memo(function NormalMetric({
  metricKey,
  value,
  showTooltip = false,
}: NormalMetricProps) {
  const { label, displayValue } = getMetricDisplay(metricKey, value);
  return (
    <Tile
      name={<NormalName metricKey={metricKey} label={label} showTooltip={showTooltip} />}
      value={displayValue}
      color={displayValue === UNKNOWN ? undefined : getNormalMetricColor(metricKey)}
    />
  );
});
