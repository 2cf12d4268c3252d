import type { ReactNode } from 'react';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import type { VolatilityDataType } from './colors';

interface Props {
  dataType: VolatilityDataType;
  onDataTypeChange: (type: VolatilityDataType) => void;
  showMinimap: boolean;
  onToggleMinimap: () => void;
  showBorders: boolean;
  onToggleBorders: () => void;
}

/** The switches of the cloud, over its lower right corner. */
export const FloatingControls = ({ dataType, showMinimap, showBorders, ...on }: Props) => (
  <div className="absolute right-4 bottom-4 z-10 flex flex-col gap-2">
    {dataType === 'diff' ? (
      <ControlButton title="切换到今日波动率" onClick={() => on.onDataTypeChange('tday')}>
        差
      </ControlButton>
    ) : (
      <ControlButton title="切换到波动率日差" onClick={() => on.onDataTypeChange('diff')}>
        今
      </ControlButton>
    )}
    <ControlButton title={showMinimap ? '关闭缩略图' : '显示缩略图'} onClick={on.onToggleMinimap}>
      <MinimapIcon />
    </ControlButton>
    <ControlButton title={showBorders ? '隐藏涨速边框' : '显示涨速边框'} onClick={on.onToggleBorders}>
      <BordersIcon areShown={showBorders} />
    </ControlButton>
  </div>
);

interface ButtonProps {
  title: string;
  onClick: () => void;
  children: ReactNode;
}

const ControlButton = ({ title, onClick, children }: ButtonProps) => (
  <Tooltip>
    <TooltipTrigger asChild>
      <button
        type="button"
        aria-label={title}
        onClick={onClick}
        className="flex size-10 items-center justify-center rounded-full bg-foreground text-sm font-semibold text-background shadow-float transition-opacity hover:opacity-85"
      >
        {children}
      </button>
    </TooltipTrigger>
    <TooltipContent side="left">{title}</TooltipContent>
  </Tooltip>
);

const SQUARES = [1, 0.5, 0.8, 0.4, 0.9, 0.6, 0.7, 0.35, 1];

const MinimapIcon = () => (
  <svg viewBox="0 0 18 18" className="size-4.5 fill-current" aria-hidden="true">
    {SQUARES.map((opacity, place) => (
      <rect
        // biome-ignore lint/suspicious/noArrayIndexKey: the squares never move
        key={place}
        x={1 + 6 * (place % 3)}
        y={1 + 6 * Math.floor(place / 3)}
        width="4"
        height="4"
        rx="0.5"
        opacity={opacity}
      />
    ))}
  </svg>
);

const BordersIcon = ({ areShown }: { areShown: boolean }) => (
  <svg viewBox="0 0 18 18" className="size-4.5 fill-none stroke-current stroke-[1.6]" aria-hidden="true">
    <rect x="2" y="2" width="14" height="14" rx="1.5" opacity={areShown ? 1 : 0.45} />
    <path d={areShown ? 'M9 2v14M2 9h14' : 'M3 15 15 3'} />
  </svg>
);
