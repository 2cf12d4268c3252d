import type { ReactNode } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { LoadFailed } from '@/components/query-state/LoadFailed';
import { Loading } from '@/components/query-state/Loading';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { Button } from '@/ui/Button';
import { DocumentTitle } from '../../ground/navigation/DocumentTitle';
import type { ValidationResult } from '../../ground/records/code-format';
import { ErrorState, type ErrorStateProps } from './ErrorState';

interface CodeValidationWrapperProps {
  code: string | undefined;
  isInitialized: boolean;
  isCatalogLoading?: boolean;
  isCatalogError?: boolean;
  isCatalogEmpty?: boolean;
  onRetryCatalog?(): void;
  activeProfile: ProductProfile | undefined;
  isValidCode: boolean;
  validationResult: ValidationResult;
  onReturnToDefault(): void;
  onUseCurrentMonth(): void;
  /** Take precedence on the screen for invalid codes. */
  errorProps?: Partial<ErrorStateProps>;
  disableDynamicTitle?: boolean;
  children: ReactNode;
}

/** Shows a product page once its product is known, and until then what it is waiting for. */
export function CodeValidationWrapper({
  code,
  isInitialized,
  isCatalogLoading = false,
  isCatalogError = false,
  isCatalogEmpty = false,
  onRetryCatalog,
  activeProfile,
  isValidCode,
  validationResult,
  onReturnToDefault,
  onUseCurrentMonth,
  errorProps,
  disableDynamicTitle = false,
  children,
}: CodeValidationWrapperProps) {
  if (!isInitialized && isCatalogLoading && (isCatalogError || isCatalogEmpty))
    return <Loading text="正在重新加载…" />;
  if (!isInitialized && isCatalogError) {
    return (
      <div className="flex h-full p-6">
        <LoadFailed
          title="产品目录加载失败"
          error="产品目录请求未成功，请重新加载后再试。"
          onRetry={onRetryCatalog}
          retryText="重新加载产品目录"
        />
      </div>
    );
  }
  if (!isInitialized && isCatalogEmpty) {
    return (
      <div role="status" className="flex h-full p-6">
        <EmptyDataState
          title="产品目录为空"
          description="目录请求已完成，但暂无可用产品。请稍后重新加载。"
          action={
            onRetryCatalog && (
              <Button size="sm" variant="outline" onClick={onRetryCatalog}>
                重新加载产品目录
              </Button>
            )
          }
        />
      </div>
    );
  }
  if (!isInitialized) return <Loading text="正在加载产品数据..." />;
  if (code && !isValidCode) {
    return (
      <ErrorState
        validationResult={validationResult}
        onReturnToDefault={onReturnToDefault}
        onUseCurrentMonth={onUseCurrentMonth}
        onRefresh={() => window.location.reload()}
        {...errorProps}
      />
    );
  }
  return (
    <>
      <DocumentTitle code={code} activeProfile={activeProfile} disableDynamicTitle={disableDynamicTitle} />
      {children}
    </>
  );
}
