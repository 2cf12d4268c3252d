import { OpenSelectedMonth } from '../../shared/route-code/OpenSelectedMonth';
import { ProductPage } from '../../shared/route-code/ProductPage';
import { LightChartPage } from './LightChartPage';
import page from './light-chart.page';

/** Finds the month that the address names. */
export default function LightChartPageView() {
  return (
    <ProductPage page={page}>
      {({ activeProfile, expiration }) =>
        activeProfile && expiration ? (
          <LightChartPage profile={activeProfile} expiry={expiration} />
        ) : (
          <OpenSelectedMonth path={page.path} text="正在加载页面..." />
        )
      }
    </ProductPage>
  );
}
