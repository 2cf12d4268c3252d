import { ChevronLeftIcon, ChevronRightIcon } from 'lucide-react';
import { useReducedMotion } from 'motion/react';
import { useState } from 'react';
import { Button } from '@/ui/Button';
import { BaseTable, type BaseTableColumn } from './BaseTable';
import { RotationButton } from './RotationButton';
import { Slide } from './Slide';

export interface RankingPage<T> {
  title: string;
  coloredText: string;
  titleColor: string;
  data: readonly T[];
  columns: readonly BaseTableColumn<T>[];
}

interface Props<T> {
  pages: readonly RankingPage<T>[];
  onOpenChart: (row: T) => void;
  getRowKey: (row: T) => string;
}

/** Turns from one ranking to the next by itself, unless the pointer rests on it or the user has stopped it. */
export function RankingCard<T>({ pages, onOpenChart, getRowKey }: Props<T>) {
  const [{ index, direction }, setPage] = useState<{ index: number; direction: 1 | -1 }>({
    index: 0,
    direction: 1,
  });
  const [paused, setPaused] = useState(false);
  const [hovered, setHovered] = useState(false);
  const rotates = !useReducedMotion() && pages.length > 1;
  const contentKey = rotates ? index : undefined;
  const page = pages[index] ?? pages[0];
  if (!page) return null;
  const turn = (step: 1 | -1) =>
    setPage({ index: (index + step + pages.length) % pages.length, direction: step });

  const pager = pages.length > 1 && (
    <span className="flex items-center gap-0.5 text-2xs font-normal text-muted-foreground">
      <Button variant="ghost" size="icon-mini" aria-label="上一页" onClick={() => turn(-1)}>
        <ChevronLeftIcon />
      </Button>
      {index + 1}/{pages.length}
      <Button variant="ghost" size="icon-mini" aria-label="下一页" onClick={() => turn(1)}>
        <ChevronRightIcon />
      </Button>
      {rotates && (
        <RotationButton
          page={index}
          paused={paused}
          held={hovered}
          onTogglePaused={() => setPaused(!paused)}
          onFull={() => turn(1)}
        />
      )}
    </span>
  );
  return (
    <div
      className="flex min-w-0 flex-col"
      onPointerEnter={() => setHovered(true)}
      onPointerLeave={() => setHovered(false)}
    >
      <BaseTable
        title={
          <Slide contentKey={contentKey} direction={direction}>
            {page.title}
            <span style={{ color: page.titleColor }}>{page.coloredText}</span>
          </Slide>
        }
        extra={pager}
        columns={page.columns}
        rows={page.data}
        getRowKey={getRowKey}
        onRowClick={onOpenChart}
        contentKey={contentKey}
        contentDirection={direction}
        className="flex-1"
      />
    </div>
  );
}
