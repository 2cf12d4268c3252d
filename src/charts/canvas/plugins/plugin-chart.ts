const MEMBERS = [
  'drawings',
  'priceLines',
  'studies',
  'marks',
  'series',
  'panes',
  'priceScales',
  'subscribeVisibleRangeChange',
  'subscribeCrosshairChange',
  'timeToLogical',
  'logicalToTime',
  'timeToCoordinate',
  'coordinateToTime',
  'priceToCoordinate',
  'coordinateToPrice',
  'setVisibleTimeRange',
  'setVisibleLogicalRange',
  'setCrosshairPosition',
] as const;
type Member = (typeof MEMBERS)[number];

export type PluginChart<Chart extends Record<Member, unknown>> = Readonly<Pick<Chart, Member>>;

/** What plug-ins may use of a chart: neither its bars nor its options, and never its end. */
export function pluginChartOf<Chart extends Record<Member, unknown>>(chart: Chart): PluginChart<Chart> {
  const members = MEMBERS.map((name) => {
    const member = chart[name];
    return [name, typeof member === 'function' ? member.bind(chart) : member];
  });
  return Object.freeze(Object.fromEntries(members));
}
