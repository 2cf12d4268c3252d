import { CircleQuestionMarkIcon } from 'lucide-react';
import type { DevlensCatalog } from '@/http/deviations/deviation-queries';
import type { DevlensDetector, DevlensNotice } from '@/http/deviations/deviations-contract';
import { Button } from '@/ui/Button';
import { FeatureHelpDrawer } from '../../../ground/help/drawer/FeatureHelpDrawer';
import { trackGexDevlensActivated } from '../../../ground/session/page-events';
import { detectorLabel } from '../model/event-texts';
import { deviationGuide } from './deviation-guide';

type Section = (typeof deviationGuide.sections)[number];

const SectionBody = ({ paragraphs, steps, terms, formula, example }: Section) => (
  <div className="grid gap-3 text-sm/6">
    {paragraphs?.map((text) => (
      <p key={text}>{text}</p>
    ))}
    {steps && (
      <ol className="grid list-decimal gap-1 pl-5">
        {steps.map((step) => (
          <li key={step}>{step}</li>
        ))}
      </ol>
    )}
    {terms && (
      <dl className="divide-y">
        {terms.map(([term, explanation]) => (
          <div key={term} className="py-2 first:pt-0">
            <dt>{term}</dt>
            <dd className="text-muted-foreground">{explanation}</dd>
          </div>
        ))}
      </dl>
    )}
    {formula && (
      <pre className="rounded-md border p-2.5 font-mono text-xs whitespace-pre-wrap">{formula}</pre>
    )}
    {example && (
      <aside className="rounded-md bg-muted p-2.5">
        <p className="text-xs text-muted-foreground">假设示例</p>
        <p>{example}</p>
      </aside>
    )}
  </div>
);

const LimitationsSection = ({ detectors }: { detectors: readonly DevlensDetector[] }) => (
  <div className="grid gap-3 text-sm/6">
    <p>以下定价边界、公式注释与已知限制来自接口目录；请结合事件详情的实际买卖方向和报价核对。</p>
    <div className="divide-y">
      {detectors.map((detector) => (
        <div key={detector.id} className="grid gap-1 py-2.5 text-muted-foreground">
          <h4 className="font-medium text-foreground">{detectorLabel(detector.id, detector.name_zh)}</h4>
          <p>接口目录名称：{detector.name_zh}</p>
          {detector.boundary_zh && <p>{detector.boundary_zh}</p>}
          {detector.boundary_formula && <p className="wrap-anywhere">{detector.boundary_formula}</p>}
          {detector.formula_note && <p>{detector.formula_note}</p>}
          {detector.known_limitations.length > 0 ? (
            <ul className="list-disc pl-5">
              {detector.known_limitations.map((limitation) => (
                <li key={limitation}>{limitation}</li>
              ))}
            </ul>
          ) : (
            !detector.boundary_zh && <p>暂无额外说明。</p>
          )}
        </div>
      ))}
    </div>
  </div>
);

const NoticeSection = ({ notice }: { notice: DevlensNotice }) => (
  <div className="grid gap-3 text-sm/6">
    <p>{notice.caliber}</p>
    <p>
      {notice.not_advice && '非交易建议、非收益承诺、非风险评级。'} {notice.no_order_routing}
    </p>
    <p>{notice.american_exercise}</p>
    <p>{notice.data_source}</p>
  </div>
);

/** Explains the page, and what the service says of the limits of its method. */
export function DevlensHelpDrawer({ catalog }: { catalog: DevlensCatalog | undefined }) {
  const detectors = catalog?.detectors ?? [];
  const notice = catalog?.meta.notice;
  const sections = [
    ...deviationGuide.sections.map((section) => ({
      id: section.id,
      title: section.title,
      content: <SectionBody {...section} />,
    })),
    {
      id: 'limitations',
      title: '方法边界',
      content:
        detectors.length > 0 ? (
          <LimitationsSection detectors={detectors} />
        ) : (
          '连接数据后，此处展示各结构检测口径的已知边界。'
        ),
    },
    {
      id: 'notice',
      title: '数据口径与声明',
      content: notice ? (
        <NoticeSection notice={notice} />
      ) : (
        '连接数据后，此处展示接口下发的口径说明、非建议声明与数据来源。'
      ),
    },
  ];
  return (
    <FeatureHelpDrawer
      title={deviationGuide.title}
      intro={deviationGuide.subtitle}
      sectionIdPrefix="devlens-help-"
      sections={sections}
      onOpenChange={(open) => open && trackGexDevlensActivated('help_opened')}
      trigger={
        <Button variant="ghost" size="xs" className="text-pro-gamma" aria-label="功能说明">
          <CircleQuestionMarkIcon />
          功能说明
        </Button>
      }
    />
  );
}
