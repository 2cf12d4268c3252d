export interface SpriteTextStyle {
  readonly fillColor: string;
  /** Around the letters, so that they can be read before lines and bars. */
  readonly strokeColor?: string;
  readonly strokeWidth?: number;
  /** Behind the text, which then covers others. */
  readonly groundColor?: string;
}

interface Letters {
  /** In pixels of the canvas. */
  readonly size: number;
  readonly weight: number;
  /** Pixels of the canvas in one of the page. */
  readonly ratio: number;
}

/** Fits the canvas to a text and writes it into the middle. */
export function drawSpriteText(
  context: CanvasRenderingContext2D,
  text: string,
  { size, weight, ratio }: Letters,
  { fillColor, strokeColor, strokeWidth = 0, groundColor }: SpriteTextStyle,
): void {
  const { canvas } = context;
  const font = `${weight} ${size}px ${getComputedStyle(document.body).fontFamily || 'sans-serif'}`;
  const margin = Math.ceil(strokeWidth * ratio) + 1;
  context.font = font;
  const width = Math.ceil(context.measureText(text).width);
  // A new size takes all settings back.
  canvas.width = width + 2 * margin;
  canvas.height = Math.ceil(size * 1.3) + 2 * margin;
  context.font = font;
  context.textBaseline = 'middle';
  if (groundColor) {
    context.fillStyle = groundColor;
    context.fillRect(0, 0, canvas.width, canvas.height);
  }
  const middle = Math.round(canvas.height / 2);
  if (strokeColor && strokeWidth > 0) {
    context.lineJoin = 'round';
    context.lineWidth = strokeWidth * ratio;
    context.strokeStyle = strokeColor;
    context.strokeText(text, margin, middle);
  }
  context.fillStyle = fillColor;
  context.fillText(text, margin, middle);
}
