import type { StrikeDto } from '@/shared-core/quotes/market-dto';
import { OptionType } from '../pricing/option-types';
import { Option } from './option';
import type { OptionSeries } from './option-series';

/** Call and put of one strike. */
export class StrikePair {
  readonly call: Option;
  readonly put: Option;

  constructor(call: Option, put: Option) {
    if (!call.profile.isCall || !put.profile.isPut) throw new Error('Incorrect option type');
    if (call.profile.strike !== put.profile.strike) {
      throw new Error('Call and put must have matching strikes');
    }
    this.call = call;
    this.put = put;
  }

  static fromDto(series: OptionSeries, strike: number, dto: StrikeDto): StrikePair {
    return new StrikePair(
      Option.fromDto(series, strike, OptionType.Call, dto.c),
      Option.fromDto(series, strike, OptionType.Put, dto.p),
    );
  }

  get strike(): number {
    return this.call.profile.strike;
  }

  get(type: OptionType): Option {
    return type === OptionType.Call ? this.call : this.put;
  }
}
