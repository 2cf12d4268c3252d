/*
 * Builds the landing page of the public API: a hero, three sections on data, access and reasons,
 * and a closing call. The page reads the REST docs menu once and shares it between the access
 * section and the reasons section. Viewing the page sends one event, and the buttons and links of
 * the hero and the closing call each report a name of their own. The root is the size container by
 * which the hero measures its height.
 */
import { BookOpenIcon, KeyRoundIcon } from 'lucide-react';
import { useEffect, useState } from 'react';
import { ANALYTICS_EVENTS } from '@/analytics/analytics-events';
import { dispatchAnalyticsEvent } from '@/analytics/product-events';
import { ShinyButton } from '@/components/decorative/ShinyButton';
import { TarvikLink } from '@/components/decorative/TarvikLink';
import { Button } from '@/ui/Button';
import consolePage from '../public-api-console.page';
import docsPage from '../public-api-docs.page';
import { AccessAsymmetricLayout } from './access/AccessAsymmetricLayout';
import { HeroFluidBackground } from './hero/HeroFluidBackground';
import { HeroMcpCard } from './hero/HeroMcpCard';
import { HeroMcpConfigDialog } from './hero/HeroMcpConfigDialog';
import { LandingSection, PAGE_MAX } from './LandingParts';
import { reportCta } from './landing-links';
import { RestApiCapabilityAccordion } from './RestApiCapabilityAccordion';
import { useRestDocsMenu } from './rest-menu';
import { WhyChooseSection } from './why/WhyChooseSection';

const HERO_LINK =
  'rounded-full border border-on-fill/35 px-5 py-2.5 text-sm text-on-fill transition-colors hover:bg-on-fill/10';

/**
 * The least height is the larger of 420px and the full height of the page's container: in a pane
 * 700px high the hero takes 700px, in one of 300px it takes 420px and the page scrolls.
 */
function Hero() {
  // Kept here because the button that opens the dialog and the dialog itself are separate children
  // of the hero. The dialog closes itself through the same setter.
  const [isConfiguring, setIsConfiguring] = useState(false);
  return (
    <section className="relative flex min-h-[max(420px,100cqh)] shrink-0 flex-col justify-center overflow-hidden bg-hero-ground py-12">
      <HeroFluidBackground />
      <div className={`${PAGE_MAX} relative flex flex-col items-center gap-5 text-center`}>
        <h1 className="text-4xl font-bold text-on-fill @3xl:text-5xl">
          Quorvane{' '}
          <span className="bg-linear-to-r from-code-number to-code-option bg-clip-text text-transparent">
            Public API & MCP
          </span>
        </h1>
        <p className="text-base text-on-fill">让 AI 使用 Quorvane API，一键获取期权与波动率数据</p>
        <div className="mb-4 flex flex-wrap items-center justify-center gap-3">
          <ShinyButton
            theme="dark"
            fillColor="var(--on-fill)"
            labelColor="var(--hero-edge)"
            accentColor="var(--sample-realised)"
            label="一键配置 AI"
            className="h-10.5 px-5"
            onClick={() => {
              // Reports the click itself, whatever is then done in the dialog.
              reportCta('hero_agent_use');
              setIsConfiguring(true);
            }}
          />
          <TarvikLink href={consolePage.path} className={HERO_LINK} onClick={() => reportCta('hero_get_key')}>
            获取 API Key
          </TarvikLink>
          <TarvikLink href={docsPage.path} className={HERO_LINK} onClick={() => reportCta('hero_docs')}>
            查看文档
          </TarvikLink>
        </div>
        <HeroMcpCard />
      </div>
      <HeroMcpConfigDialog open={isConfiguring} onOpenChange={setIsConfiguring} />
    </section>
  );
}

/**
 * Leads to the same two pages as the hero's links, but reports "bottom_" names so that the two
 * places can be told apart. With asChild the button lends its looks to the link, so there is one
 * element to click and not a button around a link.
 */
const ClosingCall = () => (
  <section className="shrink-0 py-14">
    <div className={PAGE_MAX}>
      <div className="flex flex-col items-center gap-3 rounded-xl bg-code-ground p-10 text-center text-code-string">
        <h2 className="text-2xl font-bold text-on-fill">开始接入</h2>
        <p className="text-sm">获取 API Key，按文档示例完成首次调用。</p>
        <div className="mt-3 flex flex-wrap justify-center gap-3">
          <Button asChild size="lg" className="bg-on-fill text-code-ground hover:bg-on-fill/85">
            <TarvikLink href={consolePage.path} onClick={() => reportCta('bottom_get_key')}>
              <KeyRoundIcon />
              获取 API Key
            </TarvikLink>
          </Button>
          <Button asChild size="lg">
            <TarvikLink href={docsPage.path} onClick={() => reportCta('bottom_docs')}>
              <BookOpenIcon />
              查看文档
            </TarvikLink>
          </Button>
        </div>
      </div>
    </div>
  </section>
);

/** Presents the public data API, and leads to its documentation and console. */
export function PublicApiLanding() {
  // One reading serves two sections: the access layout gets the whole menu and the reasons get its
  // total, so the two can't disagree.
  const menu = useRestDocsMenu();
  // The empty list makes it one event per mount. The arrow hands the dispatcher's result to React,
  // which would treat a returned function as cleanup, so the dispatcher should go on returning
  // nothing.
  useEffect(() => dispatchAnalyticsEvent(ANALYTICS_EVENTS.publicApi.LANDING_VIEWED), []);
  // A size container takes no size from its contents, so size-full has to give it one from
  // outside. Without the container, the hero's 100cqh would be measured against something else.
  // The sections don't shrink, which makes this column scroll instead of squeezing them.
  return (
    <div className="[container-type:size] flex size-full flex-col overflow-y-auto bg-background">
      <Hero />
      <LandingSection
        id="api-surface"
        isMuted
        title="数据范围"
        description="波动率、行情、期权链、异动与 GEX 等，按模块展开了解详情。"
      >
        <RestApiCapabilityAccordion />
      </LandingSection>
      <LandingSection
        id="access"
        title="怎么接入"
        description="按需拉取数据、订阅实时行情，或在 AI 助手里直接提问查询。"
      >
        <AccessAsymmetricLayout {...menu} />
      </LandingSection>
      <LandingSection
        id="why"
        isMuted
        title="为什么选择 Quorvane"
        description="专业、统一、开放、易用。覆盖国内期货与期权，统一接口规范、统一数据结构、HTTP / WebSocket / MCP 统一鉴权。"
      >
        <WhyChooseSection total={menu.total} />
      </LandingSection>
      <ClosingCall />
    </div>
  );
}
