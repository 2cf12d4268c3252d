import type { ExpirationOption } from '@/shared-core/instruments/expiry';
import {
  type LiveMarketDto,
  normalizeOptionChainContracts,
  type OptionQuoteDto,
  type OptionSeriesDto,
} from '@/shared-core/quotes/market-dto';
import { mapOptionQuoteDtoToQuoteData } from '@/shared-core/quotes/quote-data';
import { chainsOfMonth, findActiveExpirationOption } from './active-month';
import {
  largestOpenInterest,
  makeQuoteLookupKey,
  makeStrikeSideKey,
  type OptionChainModel,
  type OptionChainQuote,
  type OptionChainStaticRow,
  type OptionType,
} from './chain-model';
import { buildUnderlying, toPreClose } from './underlying-quote';

interface ModelRequest {
  readonly activeExpiration: string | null | undefined;
  readonly expirationOptions: readonly Pick<ExpirationOption, 'value' | 'expDate'>[];
  readonly snapshot: LiveMarketDto | null | undefined;
  /** The future's code at the trading front, where it is known. */
  readonly ctpUnderlyingContractCode?: string;
}

export function buildOptionChainModelFromSnapshot({
  activeExpiration,
  expirationOptions,
  snapshot,
  ctpUnderlyingContractCode = '',
}: ModelRequest): OptionChainModel {
  const quotesByCode = new Map<string, OptionChainQuote>();
  const codeByStrikeSide = new Map<string, string>();
  const contractCodes = new Set<string>();
  const rows: OptionChainStaticRow[] = [];

  const addSide = (dto: OptionQuoteDto | null | undefined, optionType: OptionType, strikeKey: string) => {
    const quote = mapQuoteDtoToOptionChainQuote(dto);
    if (!quote) return '';
    const contractCode = quote.contract_code.trim();
    const code = contractCode || makeQuoteLookupKey(optionType, strikeKey);
    quotesByCode.set(code, quote);
    codeByStrikeSide.set(makeStrikeSideKey(optionType, strikeKey), code);
    if (contractCode) contractCodes.add(contractCode);
    return code;
  };

  const month = findActiveExpirationOption(activeExpiration, expirationOptions);
  for (const chain of month && snapshot ? chainsOfMonth(month, chainsOf(snapshot)) : []) {
    for (const [strikeKey, sides] of Object.entries(chain.s ?? {})) {
      const strike = Number.parseFloat(strikeKey);
      if (!Number.isFinite(strike) || strike <= 0) continue;
      const callCode = addSide(sides?.c, 'C', strikeKey);
      const putCode = addSide(sides?.p, 'P', strikeKey);
      if (callCode || putCode) rows.push({ strike, callCode, putCode });
    }
  }
  return {
    quotesByCode,
    codeByStrikeSide,
    staticRows: rows.sort((a, b) => a.strike - b.strike),
    optionContractCodes: [...contractCodes].sort((a, b) => a.localeCompare(b)),
    maxOi: largestOpenInterest(quotesByCode.values()),
    ...buildUnderlying(snapshot, ctpUnderlyingContractCode),
  };
}

const chainsOf = ({ context }: LiveMarketDto): OptionSeriesDto[] =>
  Object.values(context.i.c ?? {}).flatMap((chains) => normalizeOptionChainContracts(chains));

function mapQuoteDtoToOptionChainQuote(dto: OptionQuoteDto | null | undefined): OptionChainQuote | null {
  const quote = mapOptionQuoteDtoToQuoteData(dto);
  const preClose = toPreClose(dto?.p);
  return quote && (preClose === undefined ? quote : { ...quote, preClose });
}
