import type { Bar } from '../bar';
import type {
  Indicator,
  IndicatorFigure,
  IndicatorRequest,
  IndicatorRow,
  IndicatorSettings,
  IndicatorTemplate,
} from '../contract';
import { clone, merge } from '../utils/merge';

/** What a change of these makes necessary: a new drawing, but no new calculation. */
const DRAWN_SETTINGS = [
  'shortName',
  'paneId',
  'yAxisId',
  'series',
  'minValue',
  'maxValue',
  'precision',
  'shouldOhlc',
  'shouldFormatBigNumber',
  'visible',
  'zLevel',
  'extendData',
  'regenerateFigures',
  'createTooltipDataSource',
  'draw',
] as const;

/** A figure's functions alone don't ask for a new calculation. */
const calculationOf = ({ calcParams, figures }: Indicator) =>
  JSON.stringify([
    calcParams,
    figures.map(({ key, title, type, baseValue }: IndicatorFigure) => [key, title, type, baseValue]),
  ]);

function shouldUpdate(previous: Indicator, current: Indicator): { calc: boolean; draw: boolean } {
  const calc = previous.calc !== current.calc || calculationOf(previous) !== calculationOf(current);
  return { calc, draw: calc || DRAWN_SETTINGS.some((setting) => previous[setting] !== current[setting]) };
}

/** An indicator on a chart: its settings, and the values of its last calculation. */
export class IndicatorImp implements Indicator {
  id = '';
  name = '';
  paneId = '';
  yAxisId = '';
  shortName = '';
  precision = 4;
  calcParams: number[] = [];
  shouldOhlc = false;
  shouldFormatBigNumber = false;
  visible = true;
  zLevel = 0;
  series: IndicatorSettings['series'] = 'normal';
  figures: IndicatorFigure[] = [];
  minValue: number | null = null;
  maxValue: number | null = null;
  styles: IndicatorSettings['styles'] = null;
  extendData: unknown;
  shouldUpdate: IndicatorSettings['shouldUpdate'] = shouldUpdate;
  calc: IndicatorSettings['calc'] = () => [];
  regenerateFigures: IndicatorSettings['regenerateFigures'] = null;
  createTooltipDataSource: IndicatorSettings['createTooltipDataSource'] = null;
  draw: IndicatorSettings['draw'] = null;
  result: IndicatorRow[] = [];

  #previous: Indicator = this;
  #hasOwnPrecision = false;
  #latestRun = 0;
  #isFailing = false;

  constructor(template: IndicatorTemplate) {
    this.override(template);
    // The template's decimals give way to the symbol's, a caller's don't.
    this.#hasOwnPrecision = false;
  }

  /** The class that a registry keeps for a template. */
  static extend(template: IndicatorTemplate): new () => Indicator {
    return class extends IndicatorImp {
      constructor() {
        super(template);
      }
    };
  }

  override(request: IndicatorRequest): void {
    // Lists and styles are replaced, never changed, so that the copy keeps what was.
    this.#previous = Object.assign(Object.create(IndicatorImp.prototype), this);
    const { id, name, shortName, precision, styles, calcParams, figures, ...others } = request;
    this.id ||= id ?? '';
    this.name ||= name ?? '';
    this.shortName = shortName ?? (this.shortName || this.name);
    if (precision !== undefined && Number.isFinite(precision)) {
      this.precision = precision;
      this.#hasOwnPrecision = true;
    }
    if (styles) {
      this.styles = clone(this.styles ?? {});
      merge(this.styles, styles);
    }
    const given = Object.entries(others).filter(([, value]) => value !== undefined && value !== null);
    Object.assign(this, Object.fromEntries(given));
    if (calcParams) {
      this.calcParams = [...calcParams];
      this.figures = this.regenerateFigures?.(this.calcParams) ?? this.figures;
    }
    if (figures) this.figures = [...figures];
  }

  setSeriesPrecision(precision: number): void {
    if (!this.#hasOwnPrecision) this.precision = precision;
  }

  shouldUpdateImp(): { calc: boolean; draw: boolean; sort: boolean } {
    const answer = this.shouldUpdate(this.#previous, this);
    const { calc, draw } = typeof answer === 'boolean' ? { calc: answer, draw: answer } : answer;
    return { calc, draw, sort: this.zLevel !== this.#previous.zLevel };
  }

  /** A calculation that fails leaves no values, and says so once. */
  async calcImp(bars: readonly Bar[]): Promise<void> {
    const run = ++this.#latestRun;
    let rows: unknown = [];
    try {
      const answer = this.calc(bars, this);
      rows = answer instanceof Promise ? await answer : answer;
      this.#isFailing = false;
    } catch (error) {
      if (!this.#isFailing) reportError(error);
      this.#isFailing = true;
    }
    // A later calculation may have been quicker.
    if (run === this.#latestRun) this.result = Array.isArray(rows) ? rows : [];
  }
}
