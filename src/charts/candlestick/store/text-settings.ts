/*
 * Keeps locale, time zone, formatter, thousands sign and decimal fold, and offers functions that
 * write times and numbers with them. The objects handed out stay the same and are changed in
 * place, while the clock is replaced when the zone changes; the functions read the present values
 * at each call.
 */
import { formatDate, ZoneClock } from '@/charts/surface/zone-clock';
import type { ChartStore } from '../contract';
import type { Formatter } from '../options';
import { merge } from '../utils/merge';
import { formatBigNumber, formatFoldDecimal, formatThousands } from '../utils/number-text';

/** How the chart writes times and numbers. */
export function createTextSettings() {
  let locale = 'en-US';
  let clock = new ZoneClock('');
  const formatter: Formatter = {
    formatDate: ({ dateTimeFormat, timestamp, template }) => formatDate(dateTimeFormat, timestamp, template),
    formatBigNumber,
    formatExtendText: () => '',
  };
  const thousands = {
    sign: ',',
    // Reads `thousands.sign` when called, so a new sign also reaches those who already hold this
    // object.
    format: (value: string | number) => formatThousands(value, thousands.sign),
  };
  const fold = {
    threshold: 3,
    format: (value: string | number) => formatFoldDecimal(value, fold.threshold),
  };
  /** Hands the present formatter on at every call, so that a replaced one takes effect at once. */
  const innerFormatter: ReturnType<ChartStore['getInnerFormatter']> = {
    // Callers pass no clock; the present one is filled in here, so a change of zone reaches them
    // too.
    formatDate: (timestamp, template, type) =>
      formatter.formatDate({ dateTimeFormat: clock, timestamp, template, type }),
    formatBigNumber: (value) => formatter.formatBigNumber(value),
    formatExtendText: (params) => formatter.formatExtendText(params),
  };

  return {
    getLocale: () => locale,
    setLocale(value: string): void {
      locale = value;
    },

    getTimezone: () => clock.timezone,
    /** An unknown zone leaves the present one. */
    setTimezone(timezone: string): void {
      // The same zone keeps the same clock object.
      if (timezone === clock.timezone) return;
      try {
        // If the constructor throws, the assignment does not happen and the former clock stays.
        // Errors other than a RangeError are passed on.
        clock = new ZoneClock(timezone);
      } catch (error) {
        if (!(error instanceof RangeError)) throw error;
      }
    },
    // Fetch it anew after a change of zone: a clock held from before still has the old one.
    getDateTimeFormat: () => clock,

    getFormatter: () => formatter,
    setFormatter(value: Partial<Formatter>): void {
      // Merged into the existing object, so a caller may replace one function and keep the others.
      merge(formatter, value);
    },
    getInnerFormatter: () => innerFormatter,

    getThousandsSeparator: () => thousands,
    setThousandsSeparator({ sign }: { sign: string }): void {
      thousands.sign = sign;
    },

    getDecimalFold: () => fold,
    setDecimalFold({ threshold }: { threshold: number }): void {
      fold.threshold = threshold;
    },
  };
}
