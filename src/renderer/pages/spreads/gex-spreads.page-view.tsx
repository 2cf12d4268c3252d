import { Loading } from '@/components/query-state/Loading';
import { useAuthStore } from '../../ground/session/auth-store';
import { LoginRequiredEmptyState } from '../../ground/session/LoginRequiredEmptyState';
import { SpreadsWorkbench } from './SpreadsWorkbench';

export default function TarvikSpreadsPage() {
  const { loading, isAuthenticated } = useAuthStore();
  if (isAuthenticated) return <SpreadsWorkbench />;
  return loading ? (
    <Loading />
  ) : (
    <LoginRequiredEmptyState description="登录后可查看跨期与跨品种价差结构总览、月份对照与详情。" />
  );
}
