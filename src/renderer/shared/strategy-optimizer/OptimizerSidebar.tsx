import type { ProductProfile } from '@/shared-core/products/product-profile';
import { MarketRefreshControl } from '../market-parts/refresh/MarketRefreshControl';
import type { OrderLegs } from './cards/order-legs';
import { OptimizerSection } from './OptimizerSection';
import { useOptimizerContext } from './state/OptimizerProvider';

interface Props {
  profile: ProductProfile;
  /** YYYYMM */
  expiration: string;
  /** Takes a strategy's contracts into an order of the page. */
  onTrade: (legs: OrderLegs) => void;
}

/** Proposes strategies beside a chart of the same month. */
export const OptimizerSidebar = (props: Props) => (
  <OptimizerSection {...props} layout="sidebar" header={<Refresh profile={props.profile} />} />
);

const Refresh = ({ profile }: Pick<Props, 'profile'>) => (
  <MarketRefreshControl profile={profile} cooldown={10} onRefresh={useOptimizerContext().refreshPrices} />
);
