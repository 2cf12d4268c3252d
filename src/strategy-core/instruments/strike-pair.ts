import type { StrikeDto } from '@/shared-core/quotes/market-dto';
import { OptionType } from '../pricing/option-types';
import { Option, type OptionTerms } from './option';

/** Call and put of one strike. */
export class StrikePair<Series extends OptionTerms = OptionTerms> {
  readonly call: Option<Series>;
  readonly put: Option<Series>;

  constructor(call: Option<Series>, put: Option<Series>) {
    if (!call.profile.isCall || !put.profile.isPut) throw new Error('Incorrect option type');
    if (call.profile.strike !== put.profile.strike) {
      throw new Error('Call and put must have matching strikes');
    }
    this.call = call;
    this.put = put;
  }

  static fromDto<Series extends OptionTerms>(
    series: Series,
    strike: number,
    dto: StrikeDto,
  ): StrikePair<Series> {
    return new StrikePair(
      Option.fromDto(series, strike, OptionType.Call, dto.c),
      Option.fromDto(series, strike, OptionType.Put, dto.p),
    );
  }

  get strike(): number {
    return this.call.profile.strike;
  }

  get(type: OptionType): Option<Series> {
    return type === OptionType.Call ? this.call : this.put;
  }
}
