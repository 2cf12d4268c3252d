import { CircleQuestionMark, VideoOff } from 'lucide-react';
import { useState } from 'react';
import { getServiceSettings } from '@/bridge';
import { EmptyDataState } from '@/components/query-state/EmptyDataState';
import { Button } from '@/ui/Button';
import { HoverCard, HoverCardContent, HoverCardTrigger } from '@/ui/HoverCard';

const { downloadsBaseUrl } = getServiceSettings();
const FILM = downloadsBaseUrl && `${downloadsBaseUrl.replace(/\/$/, '')}/video/myTemplate.mp4`;

/** A short film of how a tab becomes a template. */
export function TemplateHelp() {
  const [hasFailed, setFailed] = useState(FILM === '');
  return (
    <HoverCard openDelay={100} closeDelay={100}>
      <HoverCardTrigger asChild>
        <Button variant="link" size="xs">
          <CircleQuestionMark />
          如何添加自定义模板
        </Button>
      </HoverCardTrigger>
      <HoverCardContent align="start" className="w-96 p-1">
        <div className="flex aspect-video overflow-hidden rounded-sm">
          {hasFailed ? (
            <EmptyDataState
              variant="compact"
              className="border-0"
              icon={<VideoOff className="size-4" />}
              title="演示视频暂时无法播放。在工作区标签的菜单中选择「保存为模板」即可添加。"
            />
          ) : (
            <video
              aria-label="视频预览"
              className="size-full"
              src={FILM}
              autoPlay
              loop
              muted
              playsInline
              preload="auto"
              onError={() => setFailed(true)}
            />
          )}
        </div>
      </HoverCardContent>
    </HoverCard>
  );
}
