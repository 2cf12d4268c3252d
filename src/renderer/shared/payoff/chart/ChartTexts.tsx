/*
 * Writes the names of the marked prices and the header with its legend. The places arrive ready in
 * box units from buildChartLabels and layOutHeader, and the FixedSvg elements undo the stretch, so
 * texts and samples keep their pixel size.
 */
import type { ChartBox } from './chart-frame';
import { type ChartHeader, type PlacedLegendItem, SAMPLE_GAP, SAMPLE_WIDTH } from './chart-header';
import type { ChartLabel } from './chart-labels';
import { CHART_COLORS, DISTRIBUTION_OPACITY, MARK_COLORS, TEXT_HALO } from './chart-theme';
import { FixedSvgGroup, FixedSvgText } from './FixedSvg';
import { FONT_SIZE } from './use-chart-box';

/** The names of the marked prices. */
export function ChartLabels({ labels, box }: { labels: readonly ChartLabel[]; box: ChartBox }) {
  return labels.map(({ key, kind, text, x, y }) => (
    <FixedSvgText key={key} box={box} x={x} y={y} fontWeight="bold" fill={MARK_COLORS[kind]} {...TEXT_HALO}>
      {text}
    </FixedSvgText>
  ));
}

/**
 * The name stands at the left edge, 10 pixels down, which is the middle of the first row in
 * layOutHeader. That function starts the first item behind the measured name, so moving the name
 * here alone would break the row.
 */
export function ChartLegend({ header, box }: { header: ChartHeader; box: ChartBox }) {
  return (
    <>
      <FixedSvgText box={box} x={0} y={10 / box.scaleY} dy="0.35em" fill={CHART_COLORS.axis}>
        {header.name}
      </FixedSvgText>
      {header.items.map((item) => (
        <FixedSvgGroup key={item.key} box={box} x={item.x} y={item.y}>
          <LegendSample item={item} />
          <text
            x={SAMPLE_WIDTH + SAMPLE_GAP}
            dy="0.35em"
            fontSize={FONT_SIZE}
            fill={CHART_COLORS.tooltipText}
          >
            {item.label}
          </text>
        </FixedSvgGroup>
      ))}
    </>
  );
}

/**
 * Drawn in pixels around y 0, the middle of the row, starting at the sample's left end.
 */
function LegendSample({ item: { kind, dashArray, opacity } }: { item: PlacedLegendItem }) {
  const line = { d: `M0,0H${SAMPLE_WIDTH}` };
  switch (kind) {
    // A small bell from 5 up to -5 and back, closed along its foot by the fill. Its width of 25 is
    // written out, so it has to change together with SAMPLE_WIDTH.
    case 'probability':
      return (
        <path
          d="M0,5C6.25,5 6.25,-5 12.5,-5S18.75,5 25,5"
          fill={CHART_COLORS.brand}
          fillOpacity={DISTRIBUTION_OPACITY}
        />
      );
    // Colour, width and dashes repeat those of the earlier curve in ChartCurvesLayer and should
    // change with them.
    case 'previous':
      return <path {...line} stroke={CHART_COLORS.muted} strokeWidth={1.5} strokeDasharray="2 2" />;
    case 'target':
      return <path {...line} stroke={MARK_COLORS.target} />;
    case 'line':
      return (
        <path
          {...line}
          stroke={CHART_COLORS.tooltipText}
          strokeWidth={2}
          strokeLinecap="round"
          strokeDasharray={dashArray}
          opacity={opacity}
        />
      );
  }
}
