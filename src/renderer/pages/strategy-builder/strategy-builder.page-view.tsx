import { useCallback } from 'react';
import { Loading } from '@/components/query-state/Loading';
import { useNavigation, usePathname, useSearchParams } from '../../ground/navigation/navigation';
import { pathSegmentAfterPrefix } from '../../ground/navigation/watchlist-paths';
import { useAuthStore } from '../../ground/session/auth-store';
import { StrategyBuilderClient } from './StrategyBuilderClient';
import page from './strategy-builder.page';

export default function TarvikStrategyBuilderPage() {
  const { replace } = useNavigation();
  const code = pathSegmentAfterPrefix(usePathname(), page.path);
  const searchParams = useSearchParams();
  const onReturn = useCallback(() => replace(page.path), [replace]);
  const hasUser = useAuthStore(({ user }) => user !== null);
  if (!hasUser) return <Loading />;
  return <StrategyBuilderClient code={code} searchParams={searchParams} onReturn={onReturn} />;
}
