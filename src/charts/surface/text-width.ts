/** Texts remembered per font; a chart's labels are far fewer. */
const MOST_TEXTS = 2000;

const widths = new Map<string, Map<string, number>>();
let context: CanvasRenderingContext2D | null | undefined;

function measuringContext() {
  if (context === undefined) {
    context = document.createElement('canvas').getContext('2d');
    // Until a font has come, its texts were measured in another.
    document.fonts?.addEventListener('loadingdone', () => {
      widths.clear();
      stableWidths.clear();
    });
  }
  return context;
}

/** The width of a text on a canvas; `font` as the canvas takes it. */
export function textWidth(text: string, font: string): number {
  let known = widths.get(font);
  if (!known || known.size >= MOST_TEXTS) {
    known = new Map();
    widths.set(font, known);
  }
  let width = known.get(text);
  if (width === undefined) {
    const canvas = measuringContext();
    if (!canvas) return 0;
    canvas.font = font;
    width = canvas.measureText(text).width;
    known.set(text, width);
  }
  return width;
}

/** A text as wide as the widest with as many digits, so that an axis does not twitch with its figures. */
export function stableWidthText(text: string, reserveSign = false): string {
  const widest = text.replace(/\d/g, '8');
  return reserveSign && !widest.includes('-') ? `-${widest}` : widest;
}

const stableWidths = new Map<string, number>();

/** Of such a text, for labels that are written in every frame. */
export function stableTextWidth(text: string, font: string): number {
  const key = `${font}|${text}`;
  let width = stableWidths.get(key);
  if (width === undefined) {
    width = textWidth(stableWidthText(text), font);
    if (stableWidths.size >= MOST_TEXTS) stableWidths.clear();
    stableWidths.set(key, width);
  }
  return width;
}
