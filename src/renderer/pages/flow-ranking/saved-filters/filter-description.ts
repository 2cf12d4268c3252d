/*
 * Puts the conditions of a filter into words, in one form for the dialog that saves it and in a
 * shorter one for its card. Both skip a full span of days and fields that are not set, and both
 * use describeField for texts and choices. They part on ranges, where the dialog spells out open
 * ends, and on fields without a config, which only the dialog lists.
 */
import type { FlowFilterContent, FlowRangeValue } from '@/http/flow/flow-contract';
import { isDteRangeFull, isRangeSet } from '../filters/flow-filters';
import { FIELD_CONFIG_BY_FIELD, type OptionFieldConfig } from '../filters/option-fields';

/** What a filter is made of, for the dialog that saves it. */
export function listFilterParts(
  { dteRange, filterValues, selectedSector }: FlowFilterContent,
  sectorName: (sector: string) => string,
): string[] {
  // A part that does not apply adds an empty array, so no gap is left. Days of [0, 30] give 0 - 30
  // 天.
  return [
    ...(selectedSector ? [`板块：${sectorName(selectedSector)}`] : []),
    ...(isDteRangeFull(dteRange) ? [] : [`到期日：${dteRange.join(' - ')} 天`]),
    ...Object.entries(filterValues)
      .filter(([, value]) => isRangeSet(value))
      .map(([field, value]) => {
        // An unknown field is treated as a range and listed under its raw name. A min of 5000000
        // with an empty max ends in 5000000 - 无限制.
        const config = FIELD_CONFIG_BY_FIELD.get(field);
        // A text or a choice has no two ends.
        if (config && config.type !== 'range') return describeField(config, value) ?? '';
        return `${config?.label ?? field}：${value.min || '无限制'} - ${value.max || '无限制'}`;
      })
      .filter(Boolean),
  ];
}

/**
 * Texts and choices keep their single value in min. For a range the caller must have checked that
 * an end is set, or the last line would print an empty max.
 */
function describeField(config: OptionFieldConfig, { min, max }: FlowRangeValue): string | undefined {
  const { label } = config;
  if (config.type === 'select') {
    // A value that is no longer among the options gives undefined, and the callers drop the line.
    const chosen = config.options.find(({ value }) => value === min);
    return chosen && `${label}：${chosen.label}`;
  }
  if (config.type === 'string') return min ? `${label}：${min}` : undefined;
  const { unit = '' } = config;
  // The ends are strings, so '0' counts as set. Equal ends of 10 give 10%, 10 and 20 give 10-20%,
  // and 20 alone gives >= 20%.
  if (min && max) return `${label}：${min === max ? min : `${min}-${max}`}${unit}`;
  return min ? `${label} >= ${min}${unit}` : `${label} <= ${max}${unit}`;
}

/** The same on the card of a saved filter. */
export function describeSavedFilter(
  { dteRange, filterValues, selectedSector }: FlowFilterContent,
  sectorName: (sector: string) => string,
): string[] {
  // Equal ends are written as one day: 7天 and not 7-7天.
  const [from, to] = dteRange;
  const lines = [
    selectedSector && `板块：${sectorName(selectedSector)}`,
    !isDteRangeFull(dteRange) && `到期：${from === to ? from : `${from}-${to}`}天`,
    ...Object.entries(filterValues).map(([field, value]) => {
      const config = FIELD_CONFIG_BY_FIELD.get(field);
      // May yield undefined or false; the filter below keeps only texts that are not empty.
      return config && isRangeSet(value) && describeField(config, value);
    }),
  ].filter((line) => typeof line === 'string' && line !== '');
  // The card therefore always has at least one line.
  return lines.length > 0 ? (lines as string[]) : ['无特定条件'];
}
