import type { TimeValueRange } from '@/http/time-value/time-value-api';
import type { TimeValueReference } from '../model/references';

function isInScope({ contract, inputs }: TimeValueReference): boolean {
  if (contract.moneyness !== 'unknown') return contract.moneyness === 'atm' || contract.moneyness === 'otm';
  if (!inputs) return false;
  return contract.cp === 'C' ? contract.strike >= inputs.forward : contract.strike <= inputs.forward;
}

/** By strike, calls first. */
export const filterReferences = (references: readonly TimeValueReference[], { cp, scope }: TimeValueRange) =>
  references
    .filter(
      (reference) =>
        (cp === 'all' || reference.contract.cp === cp) && (scope === 'all' || isInScope(reference)),
    )
    .sort(({ contract: a }, { contract: b }) => a.strike - b.strike || a.cp.localeCompare(b.cp));

/** In percent. */
export function readAssumedVolatility(text: string): number | undefined {
  const percent = text.trim() === '' ? Number.NaN : Number(text);
  return percent > 0 && percent <= 800 ? percent : undefined;
}
