const GRID_COLUMNS = 24;
const GRID_ROWS = 24;
const DOT_RADIUS = 1.5;

/** A dot in the middle of every cell of the grid, which fills the given box. */
export function drawDotField(
  context: CanvasRenderingContext2D,
  { width, height }: { width: number; height: number },
  ratio: number,
  color: string,
): void {
  context.setTransform(ratio, 0, 0, ratio, 0, 0);
  context.clearRect(0, 0, width, height);
  context.beginPath();
  for (let row = 0; row < GRID_ROWS; row++) {
    for (let column = 0; column < GRID_COLUMNS; column++) {
      const x = (width * (column + 0.5)) / GRID_COLUMNS;
      const y = (height * (row + 0.5)) / GRID_ROWS;
      context.moveTo(x + DOT_RADIUS, y);
      context.arc(x, y, DOT_RADIUS, 0, 2 * Math.PI);
    }
  }
  context.fillStyle = color;
  context.fill();
}
