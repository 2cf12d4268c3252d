import { firstLines } from '@/shared-core/format/first-lines';

const SHOWN_MS = 5000;
const MOST_LINES = 3;
/** An order may be filled before the answer that it has gone out is here. */
const OVERTAKEN_MS = 200;

interface Line {
  readonly text: string;
  readonly at: number;
  /** The name under which an order was told of that has only gone out: any later news says more. */
  readonly sentAs?: string | undefined;
}

interface SharedNotice {
  /** Milliseconds during which the window could be seen: what comes meanwhile is still new when the user returns. */
  readonly now: () => number;
  readonly show: (notice: {
    readonly lines: readonly string[];
    /** The newest alone, and how many say the same: nobody must take what it leaves out for what hasn't happened. */
    readonly short: string;
    readonly duration: number;
    /** Says nothing where the notice has gone. */
    readonly corrects: boolean;
    /** It has run out, or the user has closed it. */
    readonly onEnd: () => void;
  }) => void;
  readonly dismiss: () => void;
}

function shorten([newest = '', ...others]: readonly string[]): string {
  const titleOf = (text: string) => text.split(' ')[0];
  const alike = others.filter((text) => titleOf(text) === titleOf(newest)).length;
  // The price of one of them would take a second line beside the longer names of options.
  return alike > 0 ? `${newest.replace(/ @ \S+/, '')} 等${alike + 1}项` : newest;
}

/**
 * The short good news of orders, in one notice: several would lie over the buttons below them, and tell the latest news
 * last.
 */
export function createOrderNews({ now, show, dismiss }: SharedNotice) {
  /** The newest first. */
  let told: readonly Line[] = [];

  function end(): void {
    if (told.length > 0) dismiss();
    told = [];
  }

  function showLines(lines: readonly Line[], corrects: boolean): void {
    const duration = (lines[0]?.at ?? Number.NEGATIVE_INFINITY) + SHOWN_MS - now();
    if (duration <= 0) {
      end();
      return;
    }
    told = lines;
    const texts = lines.map(({ text }) => text);
    const onEnd = () => {
      if (told === lines) told = [];
    };
    show({ lines: firstLines(texts, MOST_LINES), short: shorten(texts), duration, corrects, onEnd });
  }

  return {
    /** The newest last. */
    tell(texts: readonly string[], sentAs?: string): void {
      const at = now();
      const goesOn = told.filter((line) => line.sentAs === undefined && at - line.at < SHOWN_MS);
      const lines = texts.map((text) => ({ text, at, sentAs }));
      // Above its own fill, an order that has gone out would read as another one that still works. That fill may also be
      // another order's: left out, this one would seem not to have gone out, and be sent again.
      const overtook = goesOn.filter((line) => sentAs !== undefined && at - line.at < OVERTAKEN_MS);
      showLines([...overtook, ...lines.toReversed(), ...goesOn.slice(overtook.length)], false);
    },
    /** Says something else of an order that has gone out, or nothing, unless later news have taken its place. */
    correctSent(sentAs: string, text?: string): void {
      const index = told.findIndex((line) => line.sentAs === sentAs);
      if (index < 0) return;
      const corrected = text === undefined ? [] : [{ ...told[index]!, text }];
      showLines(told.toSpliced(index, 1, ...corrected), true);
    },
    /** Those of another account, or day, begin with an empty notice. */
    end,
  };
}
