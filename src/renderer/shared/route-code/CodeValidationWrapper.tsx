import type { ReactNode } from 'react';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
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
  if (!isInitialized && (isCatalogError || isCatalogEmpty)) {
    return (
      <div role="status" className="flex h-full p-6">
        <EmptyDataState
          title={isCatalogError ? '产品目录加载失败' : '产品目录为空'}
          description={
            isCatalogError
              ? '产品目录请求未成功，请重新加载后再试。'
              : '目录请求已完成，但暂无可用产品。请稍后重新加载。'
          }
          action={
            onRetryCatalog && (
              <Button size="sm" variant="outline" disabled={isCatalogLoading} onClick={onRetryCatalog}>
                {isCatalogLoading ? '正在重新加载…' : '重新加载产品目录'}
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
