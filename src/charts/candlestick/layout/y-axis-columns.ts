type MeasuredAxis = { id: string; position: 'left' | 'right'; inside: boolean; size: number };
type Group = 'leftOutside' | 'leftInside' | 'rightInside' | 'rightOutside';
type AxisPlace = { left: number; width: number };
export type Columns = {
  /** The main area; `left` and `right` are the widths beside it. */
  main: { left: number; right: number; width: number };
  /** Of each pane, by the axis's id. */
  places: Map<string, AxisPlace>[];
};

const groupOf = ({ position, inside }: MeasuredAxis): Group =>
  position === 'left' ? (inside ? 'leftInside' : 'leftOutside') : inside ? 'rightInside' : 'rightOutside';

const sum = (widths: readonly number[]) => widths.reduce((total, width) => total + width, 0);

/**
 * Lines the y-axes of all panes up in common columns, each as wide as the widest in it. The first of a group
 * stands next to the edge of the main area; those inside lie over it.
 */
export function yAxisColumns(chartWidth: number, panes: readonly (readonly MeasuredAxis[])[]): Columns {
  const widths: Record<Group, number[]> = {
    leftOutside: [],
    leftInside: [],
    rightInside: [],
    rightOutside: [],
  };
  const columnsOf = panes.map((axes) => {
    const taken: Record<Group, number> = { leftOutside: 0, leftInside: 0, rightInside: 0, rightOutside: 0 };
    return axes.map((axis) => {
      const group = groupOf(axis);
      const column = taken[group]++;
      widths[group][column] = Math.max(widths[group][column] ?? 0, axis.size);
      return { id: axis.id, group, column };
    });
  });
  const left = sum(widths.leftOutside);
  const right = sum(widths.rightOutside);
  const main = { left, right, width: Math.max(0, chartWidth - left - right) };
  const mainEnd = left + main.width;
  const placeOf = (group: Group, column: number): AxisPlace => {
    const width = widths[group][column]!;
    const nearer = sum(widths[group].slice(0, column));
    const starts: Record<Group, number> = {
      leftOutside: left - nearer - width,
      leftInside: left + nearer,
      rightInside: mainEnd - nearer - width,
      rightOutside: mainEnd + nearer,
    };
    return { left: starts[group], width };
  };
  const places = columnsOf.map(
    (axes) => new Map(axes.map(({ id, group, column }) => [id, placeOf(group, column)])),
  );
  return { main, places };
}
