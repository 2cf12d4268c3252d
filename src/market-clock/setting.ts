/** The file that keeps the clock of this run; set by whoever starts its programs. */
export const CLOCK_VARIABLE = 'QUORVANE_TARVIK_CLOCK';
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

/** Money is dealt by the real time: beside a real service no clock can be moved. */
export const clockFileOf = (env: Environment): string | undefined =>
  hasRealService(env) ? undefined : env[CLOCK_VARIABLE];
