import { TopStrip } from '@/components/decorative/TopStrip';
import { Loading } from '@/components/query-state/Loading';
import { useAuthStore } from '../../ground/session/auth-store';
import { LoginRequiredEmptyState } from '../../ground/session/LoginRequiredEmptyState';
import { trackGexPageViewed, useProductPageViewed } from '../../ground/session/page-events';
import { OpenSelectedMonth } from '../../shared/route-code/OpenSelectedMonth';
import { ProductPage } from '../../shared/route-code/ProductPage';
import { GexLensPage } from './GexLensPage';
import page from './gex-lens.page';

export default function TarvikGexLensPage() {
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
    <main className="flex h-full flex-col [container-type:size]">
      {/* On a low page the chart needs its room. */}
      <div className="contents [@container(max-height:599px)]:hidden">
        <TopStrip title="GEX 透镜 · 查看估算的 Call墙、Put墙、Gamma 翻转及变化" />
      </div>
      <div className="min-h-0 flex-1">
        <ProductPage page={page}>
          {({ activeProfile, expiration }) =>
            activeProfile && expiration ? (
              <GexLensPage profile={activeProfile} expiration={expiration} />
            ) : (
              <OpenSelectedMonth path={page.path} text="正在加载 GEX 透镜…" />
            )
          }
        </ProductPage>
      </div>
    </main>
  );
}
