/*
 * Runs one operation of the public API: checks its needed parameters, lets it answer a `Question`,
 * and turns an empty list or a 404 into an empty object.
 */
import { ServiceFailure } from '../failure';
import type { MarketView } from '../market-view';
import { ApiFailure } from './failure';
import { type Operation, Question } from './operation';
import type { ParameterName } from './parameters';

/** The `data` of an answer. What doesn't exist, or has nothing to tell, is an empty object. */
export async function answerOperation(
  operation: Operation,
  view: MarketView,
  values: Readonly<Partial<Record<ParameterName, string>>>,
): Promise<object> {
  // Blank text counts as missing. The first gap is the one reported.
  const missing = operation.needs?.find((name) => !values[name]?.trim());
  if (missing) throw new ApiFailure(422, 'invalid_parameter', `缺少参数 ${missing}`);
  try {
    const data = await operation.answer(new Question(view, values));
    const isEmpty = 'items' in data && Array.isArray(data.items) && data.items.length === 0;
    return isEmpty ? {} : data;
  } catch (error) {
    // Other failures, `ApiFailure` among them, go on to the caller.
    if (error instanceof ServiceFailure && error.status === 404) return {};
    throw error;
  }
}
