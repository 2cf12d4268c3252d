/** Milliseconds that every process and window of one run is moved by; set by whoever starts them. */
export const CLOCK_SHIFT_VARIABLE = 'QUORVANE_TARVIK_CLOCK_SHIFT_MS';
/** Origin of the simulated market's service, which lives on the same clock. */
export const LOCAL_SERVICE_VARIABLE = 'QUORVANE_TARVIK_LOCAL_SERVICE';

/** They name the services that the terminal works with. */
const SERVICE_VARIABLES = ['QUORVANE_TARVIK_WEB_ORIGIN', 'QUORVANE_TARVIK_MQTT_URL'] as const;

export type Environment = Readonly<Record<string, string | undefined>>;

const hostOf = (address: string | undefined) =>
  address && URL.canParse(address) ? new URL(address).host : undefined;

/** Whether a service is named that is not the simulated market's own. */
export function hasRealService(env: Environment): boolean {
  const local = hostOf(env[LOCAL_SERVICE_VARIABLE]);
  return SERVICE_VARIABLES.some((name) => {
    const address = env[name]?.trim();
    return Boolean(address) && (local === undefined || hostOf(address) !== local);
  });
}

/** Money is dealt by the real time: beside a real service the clock is never moved. */
export function readClockShift(env: Environment): number {
  const shift = Number(env[CLOCK_SHIFT_VARIABLE] ?? 0);
  return Number.isFinite(shift) && !hasRealService(env) ? shift : 0;
}
