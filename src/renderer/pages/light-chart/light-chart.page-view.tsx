import { usePathname } from '../../ground/navigation/navigation';
import { pathSegmentAfterPrefix } from '../../ground/navigation/watchlist-paths';
import { CodeValidationWrapper } from '../../shared/route-code/CodeValidationWrapper';
import { OpenSelectedMonth } from '../../shared/route-code/OpenSelectedMonth';
import { useCodeValidation } from '../../shared/route-code/use-code-validation';
import { LightChartPage } from './LightChartPage';
import page from './light-chart.page';

/** Finds the month that the address names. */
export default function LightChartPageView() {
  const code = pathSegmentAfterPrefix(usePathname(), page.path) ?? undefined;
  const { activeProfile, expiration, ...route } = useCodeValidation(code, {
    format: page.code,
    basePath: page.path,
  });
  return (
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
        <LightChartPage profile={activeProfile} expiry={expiration} />
      ) : (
        <OpenSelectedMonth path={page.path} text="正在加载页面..." />
      )}
    </CodeValidationWrapper>
  );
}
