import { create } from 'zustand';
import { listsMonth } from '@/shared-core/products/product-expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { StrategyRecord } from '@/strategy-core/strategy/strategy-dto';
import { onAuthSessionCleared } from '../../../ground/session/session-cleared';

type Product = Pick<ProductProfile, 'productUnd' | 'availableExpirations'>;

interface Place {
  readonly productUnd: string;
  /** YYYYMM */
  readonly month: string;
}

/** What was built on one product and month. */
interface KeptStrategy extends Place {
  /** The template that it began with. */
  readonly definitionId: number;
  readonly strategy: StrategyRecord;
  /** Another month has been shown since: it stays with its own, and goes on nowhere once that has ended. */
  readonly isLeft?: boolean;
}

interface KeptStrategies {
  readonly strategies: readonly KeptStrategy[];
  /** The template that was chosen last: it goes along to where nothing has been built. */
  readonly definitionId?: number | undefined;
  /** Where the user has left each entry of the window's history: the way back leads there, whatever its address says. */
  readonly entries: ReadonlyMap<string, Place>;
}

const NOTHING: KeptStrategies = { strategies: [], entries: new Map() };

/** What the user has built in this window, until he signs out. */
export const useKeptStrategies = create<KeptStrategies>(() => NOTHING);

export const dropKeptStrategies = (): void => useKeptStrategies.setState(NOTHING, true);
onAuthSessionCleared(dropKeptStrategies);

/** That of the month, or one whose own month has ended since: its other legs go on here. */
export const findKeptStrategy = (
  { strategies }: KeptStrategies,
  product: Product,
  month: string,
): KeptStrategy | undefined => {
  const ofProduct = strategies.filter(({ productUnd }) => productUnd === product.productUnd);
  return (
    ofProduct.find((kept) => kept.month === month) ??
    ofProduct.find((kept) => !kept.isLeft && !listsMonth(product, kept.month))
  );
};

/** The page shows this month now, and with it one whose own month has ended, if that goes on here. */
export function noteEntry(entry: string, product: Product, month: string): void {
  const { productUnd } = product;
  useKeptStrategies.setState((state) => {
    const shown = findKeptStrategy(state, product, month);
    return {
      entries: new Map(state.entries).set(entry, { productUnd, month }),
      strategies: state.strategies.map((kept) => {
        if (kept.productUnd !== productUnd) return kept;
        return kept === shown ? { ...kept, month, isLeft: false } : { ...kept, isLeft: true };
      }),
    };
  });
}

/** In place of whatever `findKeptStrategy` finds there. */
export function keepStrategy(
  product: Product,
  month: string,
  built: Pick<KeptStrategy, 'definitionId' | 'strategy'>,
): void {
  const state = useKeptStrategies.getState();
  const former = findKeptStrategy(state, product, month);
  const { productUnd } = product;
  useKeptStrategies.setState({
    strategies: [...state.strategies.filter((kept) => kept !== former), { ...built, productUnd, month }],
  });
}

/** Begins anew with the template. */
export function chooseTemplate(product: Product, month: string, definitionId: number): void {
  const { strategies, ...state } = useKeptStrategies.getState();
  const former = findKeptStrategy({ ...state, strategies }, product, month);
  useKeptStrategies.setState({ strategies: strategies.filter((kept) => kept !== former), definitionId });
}
