/**
 * Reads and writes times of day and the sessions between two of them, in texts such as
 * "9:00-15:00". The session parser splits at the dash and hands each half to the time parser; both
 * throw on a text of the wrong shape, so a malformed schedule fails while it is being built.
 */
export class TimeOfDay {
  readonly hour: number;
  readonly minute: number;
  readonly second: number;

  constructor(hour: number, minute: number, second = 0) {
    this.hour = hour;
    this.minute = minute;
    this.second = second;
  }

  static fromString(text: string): TimeOfDay {
    const parts = text.split(':');
    // A missing minute stays undefined and is refused below, whereas a missing second becomes 0.
    const [hour, minute, second = 0] = parts.map((part) => Number.parseInt(part, 10));
    if (
      parts.length > 3 ||
      hour === undefined ||
      minute === undefined ||
      Number.isNaN(hour + minute + second)
    ) {
      throw new Error('Invalid time of day string');
    }
    return new TimeOfDay(hour, minute, second);
  }

  getTotalSeconds(): number {
    return 3600 * this.hour + 60 * this.minute + this.second;
  }

  valueOf(): number {
    return this.getTotalSeconds();
  }

  toString(): string {
    const fields = this.second === 0 ? [this.minute] : [this.minute, this.second];
    return [this.hour, ...fields.map((field) => String(field).padStart(2, '0'))].join(':');
  }
}

/** A daily session; one whose start is later than its end begins on the evening before. */
export class SessionWindow {
  readonly start: TimeOfDay;
  readonly end: TimeOfDay;

  constructor(start: TimeOfDay, end: TimeOfDay) {
    this.start = start;
    this.end = end;
  }

  static fromString(text: string): SessionWindow {
    const [start, end, ...rest] = text.split('-');
    if (start === undefined || end === undefined || rest.length > 0)
      throw new Error('Invalid session string');
    return new SessionWindow(TimeOfDay.fromString(start), TimeOfDay.fromString(end));
  }

  get crossesMidnight(): boolean {
    // Strictly greater: 21:00-15:00 compares 75600 with 54000 and crosses midnight, while equal
    // times do not.
    return this.start.getTotalSeconds() > this.end.getTotalSeconds();
  }

  toString(): string {
    return `${this.start}-${this.end}`;
  }
}
