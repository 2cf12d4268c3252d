import { TopStrip } from '@/components/decorative/TopStrip';
import { Loading } from '@/components/query-state/Loading';
import { usePathname } from '../../ground/navigation/navigation';
import { pathSegmentAfterPrefix } from '../../ground/navigation/watchlist-paths';
import { useAuthStore } from '../../ground/session/auth-store';
import { LoginRequiredEmptyState } from '../../ground/session/LoginRequiredEmptyState';
import { trackGexPageViewed, useProductPageViewed } from '../../ground/session/page-events';
import { CodeValidationWrapper } from '../../shared/route-code/CodeValidationWrapper';
import { OpenSelectedMonth } from '../../shared/route-code/OpenSelectedMonth';
import { useCodeValidation } from '../../shared/route-code/use-code-validation';
import { GexLensPage } from './GexLensPage';
import page from './gex-lens.page';

export default function TarvikGexLensPage() {
  const code = pathSegmentAfterPrefix(usePathname(), page.path) ?? undefined;
  const { activeProfile, expiration, ...route } = useCodeValidation(code, {
    format: page.code,
    basePath: page.path,
  });
  const { loading, isAuthenticated } = useAuthStore();
  useProductPageViewed(trackGexPageViewed);
  if (!isAuthenticated) {
    return loading ? (
      <Loading />
    ) : (
      <LoginRequiredEmptyState description="登录后可查看 GEX 透镜、估算的 Gamma 敞口及盘中变化。" />
    );
  }
  return (
    <main className="flex h-full flex-col">
      <TopStrip title="GEX 透镜 · 查看估算的 Call墙、Put墙、Gamma 翻转及变化" />
      <div className="min-h-0 flex-1">
        <CodeValidationWrapper
          {...route}
          code={code}
          isInitialized={route.isProductsReady}
          activeProfile={activeProfile}
          onRetryCatalog={route.retryCatalog}
          onReturnToDefault={route.redirectToDefault}
          onUseCurrentMonth={route.useCurrentMonth}
        >
          {activeProfile && expiration ? (
            <GexLensPage profile={activeProfile} expiration={expiration} />
          ) : (
            <OpenSelectedMonth path={page.path} text="正在加载 GEX 透镜…" />
          )}
        </CodeValidationWrapper>
      </div>
    </main>
  );
}
