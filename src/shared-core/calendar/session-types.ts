/** "HHmm" texts on the exchange's clock. */
export interface SessionRange {
  start: string;
  end: string;
}

export interface SessionConfigEntry {
  sessions: SessionRange[];
  /** 1 = Sunday … 7 = Saturday */
  days: readonly number[];
}

export type SessionConfig = SessionConfigEntry[];

/** One dated session segment: texts "YYYY-MM-DD HH:mm". */
export interface DisplayRange {
  start: string;
  end: string;
}

/** Closed days as "YYYYMMDD". */
export type HolidaySet = ReadonlySet<string>;
