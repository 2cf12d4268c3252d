import { FilterIcon, Share2Icon } from 'lucide-react';
import { useState } from 'react';
import { MemoryRouter } from 'react-router';
import { CornerBadge } from '@/components/decorative/CornerBadge';
import { MoreMenuContainer } from '@/components/decorative/MoreMenuContainer';
import { ShinyButton } from '@/components/decorative/ShinyButton';
import { TarvikLink } from '@/components/decorative/TarvikLink';
import { TopStrip } from '@/components/decorative/TopStrip';
import { FeedbackButton } from '@/renderer/ground/help/FeedbackButton';
import { SectorIcon } from '@/renderer/ground/icons/SectorIcon';
import { SvgAccountSummaryPreview } from '@/renderer/pages/workspace/previews/SvgAccountSummaryPreview';
import { QuadrantBackground } from '@/renderer/shared/market-parts/quadrant/QuadrantBackground';
import { Button } from '@/ui/Button';
import { Sample } from '../Sample';

const SECTORS = ['AG', 'EN', 'BK', 'MT', 'OS', 'EQ', 'BD'];

function Actions() {
  const [isActive, setActive] = useState(true);
  return (
    <MoreMenuContainer
      actions={[
        {
          key: 'filter',
          label: '高级筛选',
          icon: <FilterIcon />,
          isActive,
          rotateIconOnActive: true,
          onClick: () => setActive(!isActive),
        },
        { key: 'columns', label: '列配置' },
        { key: 'off', label: '导出', disabled: true },
      ]}
      moreMenu={{ content: '夜盘品种、海外市场' }}
    />
  );
}

function Content() {
  return (
    <>
      <Sample label="Call to action: the theme's, dark, light, in own colours, disabled" className="gap-4">
        <ShinyButton>
          <Share2Icon /> 分享
        </ShinyButton>
        <ShinyButton theme="dark" />
        <ShinyButton theme="light" />
        <ShinyButton
          theme="dark"
          fillColor="linear-gradient(var(--card), var(--muted))"
          labelColor="var(--foreground)"
          accentColor="var(--zent-rv)"
          cornerRadius={8}
          borderWidth={2}
          arcWidth={14}
        >
          一键配置
        </ShinyButton>
        <ShinyButton disabled>分享交易</ShinyButton>
      </Sample>
      <Sample label="Contact">
        <FeedbackButton brandConfig={{ email: 'service@example.com' }} />
        <FeedbackButton brandConfig={{ email: 'service@example.com' }} showIcon={false} variant="outline" />
        <FeedbackButton brandConfig={{ email: 'service@example.com' }}>
          <Button size="sm">反馈问题</Button>
        </FeedbackButton>
      </Sample>
      <Sample label="Title of a research page">
        <TopStrip title="期货价差历史 · 同品种跨月" />
      </Sample>
      <Sample label="Action bar">
        <Actions />
        <MoreMenuContainer moreMenu={{ content: '更多内容' }} />
      </Sample>
      <Sample label="Corner badges, sectors, links" className="gap-6">
        <CornerBadge label="外">
          <span className="pr-3 font-semibold">纽约金</span>
        </CornerBadge>
        <CornerBadge label="NEW">
          <Button variant="outline" size="sm">
            波动率曲线
          </Button>
        </CornerBadge>
        <span className="flex items-center gap-3">
          {SECTORS.map((sector) => (
            <SectorIcon key={sector} sector={sector} size={22} />
          ))}
          {SECTORS.map((sector) => (
            <SectorIcon key={sector} sector={sector} />
          ))}
        </span>
        <MemoryRouter>
          <TarvikLink href="https://example.com" className="text-primary-ink hover:underline">
            网页
          </TarvikLink>
        </MemoryRouter>
      </Sample>
      <Sample
        label="Four quadrants: market, open interest, quiet with a catalogue picture"
        className="grid grid-cols-3"
      >
        <QuadrantBackground type="market" className="h-44 rounded-md border" />
        <QuadrantBackground type="oi" className="h-44 rounded-md border" />
        <QuadrantBackground type="oi" quiet className="h-44 rounded-md border p-4">
          <SvgAccountSummaryPreview />
        </QuadrantBackground>
      </Sample>
    </>
  );
}

export const section = { title: 'Finish', Content };
