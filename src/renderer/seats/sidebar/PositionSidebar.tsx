/*
 * Finds the position rankings for a product and month in two steps. The first query loads the list
 * of products that have rankings, for options or futures according to the chosen tab. From that
 * list the product and its contract code are picked out, with a message of its own for a missing
 * month, product or contract. The second query then loads the details for that code and hands them
 * to the compact charts.
 */
import { useQuery } from '@tanstack/react-query';
import { type ReactNode, useState } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { QueryStateBoundary } from '@/components/query-state/QueryStateBoundary';
import type { PositionProductsReply } from '@/http/seats/seats-contract';
import { seatQueries } from '@/http/seats/seats-queries';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { Tabs, TabsList, TabsTrigger } from '@/ui/Tabs';
import { ToggleGroup, ToggleGroupItem } from '@/ui/ToggleGroup';
import { SeatRankings } from '../chart/SeatRankings';
import { findPositionCode } from './position-code';

type Kind = 'option' | 'future';
type Direction = 'C' | 'P';

interface ChartProps {
  chartContainerClassName?: string;
  loadingFallback?: ReactNode;
  overlayOnRefetch?: boolean;
}

interface Props extends ChartProps {
  activeProfile: ProductProfile;
  activeExpiration?: string | undefined;
  /**
   * With 'future-only' the option tab and the choice between calls and puts disappear.
   */
  mode?: 'all' | 'future-only';
  showTabBar?: boolean;
}

/** Which exchange members hold the futures of a month, or its calls and puts. */
export function PositionSidebar({
  activeProfile,
  activeExpiration,
  mode = 'all',
  showTabBar = true,
  ...chart
}: Props) {
  const [tab, setTab] = useState<Kind>('option');
  // Stays as chosen while the futures are shown. The toggle group's empty value is ignored below,
  // so one of the two directions is always set.
  const [direction, setDirection] = useState<Direction>('C');
  // Derived and not stored: the mode overrules the tab without changing it, so a return to 'all'
  // brings back the tab chosen before.
  const kind = mode === 'all' ? tab : 'future';
  return (
    <div className="h-full overflow-y-auto">
      {showTabBar && (
        <div className="sticky top-0 z-10 flex items-center justify-between gap-2 border-b bg-card px-2 py-1">
          <Tabs value={kind} onValueChange={(next) => setTab(next as Kind)}>
            <TabsList>
              {mode === 'all' && <TabsTrigger value="option">期权</TabsTrigger>}
              <TabsTrigger value="future">期货</TabsTrigger>
            </TabsList>
          </Tabs>
          {kind === 'option' && (
            <ToggleGroup
              type="single"
              aria-label="期权方向"
              value={direction}
              onValueChange={(next) => next && setDirection(next as Direction)}
            >
              <ToggleGroupItem value="C">Call</ToggleGroupItem>
              <ToggleGroupItem value="P">Put</ToggleGroupItem>
            </ToggleGroup>
          )}
        </div>
      )}
      <Rankings
        {...chart}
        kind={kind}
        direction={direction}
        profile={activeProfile}
        expiration={activeExpiration}
      />
    </div>
  );
}

interface RankingsProps extends ChartProps {
  kind: Kind;
  direction: Direction;
  profile: ProductProfile;
  expiration: string | undefined;
}

/**
 * The rest carries the direction and the chart settings on to `Details`. The caller's
 * `overlayOnRefetch` takes effect there, while the boundary around the product list has it fixed
 * to false.
 */
function Rankings({ kind, profile, expiration, ...rest }: RankingsProps) {
  const isOption = kind === 'option';
  const query = useQuery(isOption ? seatQueries.optionProducts() : seatQueries.futureProducts());
  const { productOpt, productUnd } = profile;
  return (
    <QueryStateBoundary
      query={query}
      isEmpty={({ products }) => products.length === 0}
      loadingFallback={rest.loadingFallback}
      overlayOnRefetch={false}
    >
      {({ products, last_trading_day: day }) => {
        // Checked before the lookups, which need a month. From here on the type is a plain string,
        // as `MissingMonth` requires.
        if (!expiration)
          return <EmptyDataState title="未选择到期月" description="请选择轻量图中的期权到期月份。" />;
        // An option ranking may be listed under the option's code or under that of its underlying.
        // If both are present, the one that comes first in the reply wins, not the one that comes
        // first here.
        const names = isOption ? [productOpt, productUnd] : [productUnd];
        const listed = products.find(({ product }) => names.includes(product));
        if (!listed) return <MissingProduct kind={kind} profile={profile} />;
        // Takes the name under which the product was found, since for options it can be either of
        // the two. The details are asked for with the same name.
        const code = findPositionCode(listed.codes, listed.product, expiration);
        if (!code) return <MissingMonth kind={kind} profile={profile} expiration={expiration} />;
        return <Details {...rest} kind={kind} product={listed.product} code={code} day={day} />;
      }}
    </QueryStateBoundary>
  );
}

const MissingProduct = ({ kind, profile }: { kind: Kind; profile: ProductProfile }) =>
  kind === 'option' ? (
    <EmptyDataState
      title="当前品种暂无持仓排名"
      description={`${profile.productOpt} 未出现在期权持仓排名产品列表中。`}
    />
  ) : (
    <EmptyDataState
      title="当前品种暂无席位持仓排名"
      description={`${profile.productUnd} 未出现在席位持仓排名产品列表中。`}
    />
  );

/**
 * The product is listed here but has no code for the month, so the text names both.
 */
const MissingMonth = ({
  kind,
  profile,
  expiration,
}: Pick<RankingsProps, 'kind' | 'profile'> & { expiration: string }) =>
  kind === 'option' ? (
    <EmptyDataState
      title="当前到期月暂无持仓排名数据"
      description={`${profile.productOpt} ${expiration} 暂无可用持仓排名。`}
    />
  ) : (
    <EmptyDataState
      title="当前到期月暂无席位持仓排名数据"
      description={`${profile.productUnd} ${expiration} 暂无可用期货合约。`}
    />
  );

interface DetailsProps extends ChartProps {
  kind: Kind;
  direction: Direction;
  product: string;
  code: string;
  /**
   * Comes from the reply with the product list, so the details are asked for the same trading day
   * as the list that supplied the code.
   */
  day: PositionProductsReply['last_trading_day'];
}

function Details({
  kind,
  direction,
  product,
  code,
  day,
  chartContainerClassName,
  loadingFallback,
  overlayOnRefetch = true,
}: DetailsProps) {
  // The direction joins the query for options alone; switching between calls and puts therefore
  // leaves a futures query as it is. Details never count as empty below: the charts leave out
  // rankings without data by themselves, and with none of them the area stays blank.
  const asked = { product, code, day };
  const query = useQuery(
    kind === 'option' ? seatQueries.optionDetails({ ...asked, direction }) : seatQueries.futureDetails(asked),
  );
  return (
    <QueryStateBoundary
      query={query}
      isEmpty={() => false}
      loadingFallback={loadingFallback}
      overlayOnRefetch={overlayOnRefetch}
    >
      {(details) => (
        <SeatRankings details={details} compact chartContainerClassName={chartContainerClassName} />
      )}
    </QueryStateBoundary>
  );
}
