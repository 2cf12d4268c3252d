import type { ExpirationOption } from '@/shared-core/instruments/expiry';

/** The month that a chain shows: YYYYMM as a rule, and the day on which its options end. */
export interface ActiveMonth {
  readonly exp: string;
  readonly expDate: string;
}

export function findActiveExpirationOption(
  activeExpiration: string | null | undefined,
  options: readonly Pick<ExpirationOption, 'value' | 'expDate'>[],
): ActiveMonth | undefined {
  if (!activeExpiration) return undefined;
  const listed = options.find(
    ({ value, expDate }) => value === activeExpiration || expDate === activeExpiration,
  );
  const exp = listed?.value ?? activeExpiration;
  return { exp, expDate: listed?.expDate || exp };
}

export const normalizeExpirationDigits = (text: string): string => text.replace(/\D/g, '');

/** Whether a chain that the service dates by month or by day is of that month. */
export function matchesOptionChainExpiration(month: ActiveMonth, chainExp: string): boolean {
  const chain = normalizeExpirationDigits(chainExp);
  if (chain === '') return false;
  return [month.exp, month.expDate].map(normalizeExpirationDigits).some((own) => {
    return own !== '' && (own.includes(chain) || chain.includes(own));
  });
}

/**
 * The chains of the month. Options of some products end in the month before: by its date the neighbour would fit
 * too, so what names the month or the day exactly goes before what merely fits.
 */
export function chainsOfMonth<Chain extends { readonly exp?: unknown }>(
  month: ActiveMonth,
  chains: readonly Chain[],
): Chain[] {
  const expOf = ({ exp }: Chain) => (typeof exp === 'string' || typeof exp === 'number' ? String(exp) : '');
  const fitting = chains.filter((chain) => matchesOptionChainExpiration(month, expOf(chain)));
  const [exp, expDate] = [month.exp, month.expDate].map(normalizeExpirationDigits);
  const exact = fitting.filter((chain) => {
    const digits = normalizeExpirationDigits(expOf(chain));
    return digits === exp || digits === expDate || digits === exp?.slice(-4) || digits === expDate?.slice(-6);
  });
  return exact.length > 0 ? exact : fitting;
}
