import { Canvas } from '@/charts/surface/canvas';
import { CanvasHost } from '@/charts/surface/canvas-host';
import { fillFigures } from '@/charts/surface/fill-figures';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import type { FormattedTable, TableRow } from '@/strategy-core/table/profit-table';
import { getColorWithOpacity } from '@/ui/colors';
import { fromHex, mix, withInk } from '@/ui/rgb';
import type { ProfitLossTableHelper } from './profit-table-helper';

/** A cell under the pointer; without a row it is the head of a column. */
export interface TablePlace {
  column: number;
  row?: number;
}

export interface ProfitTableColors {
  ground: string;
  text: string;
  mutedText: string;
  accent: string;
  onAccent: string;
}

export interface ProfitTableView extends FormattedTable {
  outputType: OutputType;
  helper: ProfitLossTableHelper;
  colors: ProfitTableColors;
  hovered?: TablePlace;
}

/** Price and change. */
export const PRICE_COLUMNS = 2;
export const PRICE_COLUMN_WIDTH = 52;
export const LEAST_ROW_HEIGHT = 18;
const FONT_SIZE = 11;
const PADDING = 4;
/** Of gains, and as many of losses. */
const SHADES = 200;

/** The cells of a profit table: a thousand of them change with every step of a drag. */
export class ProfitSurface {
  readonly #host: HTMLElement;
  readonly #size: CanvasHost;
  readonly #canvas: Canvas;
  readonly #endFollowing: () => void;
  #view?: ProfitTableView;

  constructor(host: HTMLElement) {
    this.#host = host;
    this.#size = new CanvasHost(host);
    this.#canvas = new Canvas(this.#size.pixels, (context) => this.#paint(context));
    host.append(this.#canvas.getElement());
    this.#endFollowing = this.#size.follow(() => this.#update());
  }

  show(view: ProfitTableView): void {
    this.#view = view;
    this.#update();
  }

  getPlace(x: number, y: number): TablePlace | undefined {
    if (!this.#view) return undefined;
    const column =
      x < PRICE_COLUMNS * PRICE_COLUMN_WIDTH
        ? Math.floor(x / PRICE_COLUMN_WIDTH)
        : PRICE_COLUMNS + Math.floor((x - PRICE_COLUMNS * PRICE_COLUMN_WIDTH) / this.#columnWidth);
    const row = Math.floor(y / this.#rowHeight);
    return this.#view.rows[row] && this.#view.columns[column] ? { column, row } : undefined;
  }

  dispose(): void {
    this.#endFollowing();
    this.#canvas.destroy();
    this.#canvas.getElement().remove();
  }

  get #columnWidth(): number {
    const count = (this.#view?.columns.length ?? 0) - PRICE_COLUMNS;
    return (this.#size.size.width - PRICE_COLUMNS * PRICE_COLUMN_WIDTH) / Math.max(1, count);
  }

  get #rowHeight(): number {
    return this.#size.size.height / Math.max(1, this.#view?.rows.length ?? 1);
  }

  #update(): void {
    this.#canvas.update(0, 0, this.#size.size.width, this.#size.size.height);
  }

  #paint(context: CanvasRenderingContext2D): void {
    const view = this.#view;
    if (!view) return;
    const font = `${FONT_SIZE}px ${getComputedStyle(this.#host).fontFamily}`;
    const height = this.#rowHeight;
    const getLook = createLooks(view);
    context.font = font;
    context.textBaseline = 'middle';
    // Figures need no kerning.
    context.textRendering = 'optimizeSpeed';
    // On whole pixels, so that no ground shows between the cells.
    const topOf = (row: number) => Math.round(row * height);
    view.columns.forEach(({ key }, column) => {
      const [left, right] = this.#getColumn(column);
      const isPrice = column < PRICE_COLUMNS;
      const x = isPrice ? right - PADDING : (left + right) / 2;
      const align = isPrice ? 'right' : 'center';
      const looks = view.rows.map((row, rowIndex) => getLook(row, rowIndex, key, column));
      looks.forEach(({ ground }, rowIndex) => {
        if (!ground) return;
        context.fillStyle = ground;
        context.fillRect(left, topOf(rowIndex), right - left, topOf(rowIndex + 1) - topOf(rowIndex));
      });
      let lastInk = '';
      looks.forEach(({ ink, isStrong }, rowIndex) => {
        // Another font costs more than all else, another colour as much as a figure.
        const cellFont = isStrong ? `600 ${font}` : font;
        if (isStrong) context.font = cellFont;
        if (ink !== lastInk) context.fillStyle = ink;
        lastInk = ink;
        const text = view.helper.formatCellValue(view.rows[rowIndex]!, key, view.outputType);
        fillFigures(context, text, x, (topOf(rowIndex) + topOf(rowIndex + 1)) / 2 + 0.5, cellFont, align);
        if (isStrong) context.font = font;
      });
    });
    const present = view.rows.findIndex(({ showLine }) => showLine);
    if (present >= 0) this.#drawPresentPrice(context, Math.round(present * height), view.colors.text);
  }

  #getColumn(column: number): [left: number, right: number] {
    const place = (at: number) =>
      at <= PRICE_COLUMNS
        ? at * PRICE_COLUMN_WIDTH
        : PRICE_COLUMNS * PRICE_COLUMN_WIDTH + (at - PRICE_COLUMNS) * this.#columnWidth;
    return [Math.round(place(column)), Math.round(place(column + 1))];
  }

  /** The present price lies between this row and the one above. */
  #drawPresentPrice(context: CanvasRenderingContext2D, y: number, color: string): void {
    context.setLineDash([4, 3]);
    context.strokeStyle = color;
    context.beginPath();
    context.moveTo(0, y + 0.5);
    context.lineTo(this.#size.size.width, y + 0.5);
    context.stroke();
    context.setLineDash([]);
  }
}

interface CellLook {
  ground?: string;
  ink: string;
  isStrong?: boolean;
}

/** Values have their colours, but for a cross under the pointer. */
function createLooks({ helper, colors, hovered, maxValue, minValue }: ProfitTableView) {
  const strong: CellLook = { ground: colors.accent, ink: colors.onAccent, isStrong: true };
  const light: CellLook = { ground: getColorWithOpacity(colors.accent, 0.2), ink: colors.text };
  const [ground, ink] = [fromHex(colors.ground), fromHex(colors.text)];
  // Many cells look alike to the eye.
  const known = new Map<number, CellLook>();
  const most = Math.max(Math.abs(maxValue), Math.abs(minValue));
  return (row: TableRow, rowIndex: number, key: string, column: number): CellLook => {
    const isInRow = hovered?.row === rowIndex;
    const isInColumn = hovered?.column === column;
    if (isInRow && (isInColumn || column < PRICE_COLUMNS)) return strong;
    if (isInRow || isInColumn) return light;
    const cell = row[key];
    if (!helper.shouldShowBackground(key)) return { ink: colors.mutedText };
    if (typeof cell !== 'object') return { ink: colors.text };
    const share = Math.round((cell.value / most) * SHADES) || 0;
    const like = known.get(share);
    if (like) return like;
    const { channels, opacity } = helper.getCellColor(cell.value, maxValue, minValue);
    const { backgroundColor, color } = withInk(mix(ground, channels, opacity), ink);
    const look = { ground: backgroundColor, ink: color };
    known.set(share, look);
    return look;
  };
}
