const ARGUMENTS: Record<string, number> = { M: 2, L: 2, H: 1, V: 1, C: 6, S: 4, Q: 4, T: 2, A: 7, Z: 0 };
const TOKEN = /([a-z])|([-+]?(?:\d+\.?\d*|\.\d+)(?:e[-+]?\d+)?)/gi;

/** A browser draws the sound beginning of a broken path. An icon is drawn whole or not at all. */
export function isPathText(text: string): boolean {
  if (/[^\s,]/.test(text.replace(TOKEN, ''))) return false;
  let command = '';
  let given: number[] = [];
  const isComplete = () => {
    const wanted = ARGUMENTS[command.toUpperCase()] ?? 0;
    if (wanted === 0) return given.length === 0;
    if (given.length === 0 || given.length % wanted !== 0) return false;
    return (
      command.toUpperCase() !== 'A' || given.every((flag, at) => !isArcFlag(at) || flag === 0 || flag === 1)
    );
  };
  for (const [, letter, number] of text.matchAll(TOKEN)) {
    if (number !== undefined) {
      given.push(Number(number));
      continue;
    }
    if (!isComplete() || !letter || ARGUMENTS[letter.toUpperCase()] === undefined) return false;
    command = letter;
    given = [];
  }
  return command !== '' && isComplete() && given.every(Number.isFinite);
}

const isArcFlag = (at: number) => at % 7 === 3 || at % 7 === 4;

const shapes = new Map<string, Path2D | null>();

/** The shape of an icon's path text, made once. None when the text is no path. */
export function iconPath(text: string): Path2D | null {
  let shape = shapes.get(text);
  if (shape === undefined) {
    shape = isPathText(text) ? new Path2D(text) : null;
    shapes.set(text, shape);
  }
  return shape;
}
