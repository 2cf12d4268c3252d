const pad = (value: number) => String(value).padStart(2, '0');

/** A day ("2026-03-18") as calendars know it: they have the system's zone, the day has none. */
export const parseDay = (day: string): Date => new Date(`${day}T00:00:00`);

export const formatDay = (date: Date): string =>
  `${date.getFullYear()}-${pad(date.getMonth() + 1)}-${pad(date.getDate())}`;
