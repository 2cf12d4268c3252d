import {
  type Ref,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { boxIn, elementScale, type Point } from '@/ui/page-scale';
import { useThemeName } from '@/ui/theme-name';
import type { OptionLegClick } from '../legs/picked-legs';
import type { OptionType } from '../model/chain-model';
import { ChainCanvas } from './chain-canvas';
import {
  type ChainActivation,
  type ChainTable,
  columnsOf,
  isPriceColumn,
  optionRowAt,
  quoteAt,
  sideName,
} from './chain-table';
import { FloatingTooltip, TradeSideText } from './FloatingTooltip';
import {
  CELL_STEP,
  type ChainHit,
  type ChainViewport,
  contentStart,
  OPTION_CHAIN_COLUMN_WIDTH,
  OPTION_CHAIN_ROW_HEIGHT,
  type TableView,
} from './geometry';

export interface ChainBodyHandle {
  readonly paint: (viewport: ChainViewport, view: TableView) => void;
  /** For a scroll that needs no other picture. */
  readonly align: (view: TableView) => void;
}

export interface ChainBodyActions {
  readonly onToggle: (click: OptionLegClick) => void;
  readonly onSelectOptionInstrument?: (instrumentId: string) => void;
  readonly onFocusStrike?: (strike: number) => void;
  readonly onOpenTimeSeries?: (strike: number, optionType: OptionType) => void;
}

interface Props extends ChainBodyActions {
  readonly table: ChainTable;
  readonly onRevealRow: (rowIndex: number) => void;
  readonly ref: Ref<ChainBodyHandle>;
}

interface PriceTip {
  readonly position: Point;
  readonly side: 'bid' | 'ask';
  readonly contract: string;
}

/** The rows of a chain. Quotes are read when they are drawn: no tick renders anything here. */
export function CanvasOptionChainBody({ table, ref, ...actions }: Props) {
  const element = useRef<HTMLCanvasElement>(null);
  const ground = useRef<HTMLCanvasElement>(null);
  const canvas = useRef<ChainCanvas>(undefined);
  const [tip, setTip] = useState<PriceTip | null>(null);
  const themeName = useThemeName();

  const readTable = useEffectEvent(() => table);
  const activate = useEffectEvent((activation: ChainActivation) => {
    if (activation.type === 'toggle-option') actions.onToggle(activation.payload);
    else actions.onSelectOptionInstrument?.(activation.instrumentId);
  });
  const focusStrike = useEffectEvent((strike: number) => actions.onFocusStrike?.(strike));
  const openTimeSeries = useEffectEvent((strike: number, optionType: OptionType) => {
    actions.onOpenTimeSeries?.(strike, optionType);
    return actions.onOpenTimeSeries !== undefined;
  });
  const pointAt = useEffectEvent((hit: ChainHit | null) => {
    const shown = element.current && canvas.current;
    setTip(
      shown && hit ? describePrice(table, hit, element.current as HTMLCanvasElement, shown.viewport) : null,
    );
  });
  const revealRow = useEffectEvent((rowIndex: number) => actions.onRevealRow(rowIndex));

  useLayoutEffect(() => {
    if (!element.current || !ground.current) return;
    const opened = new ChainCanvas(element.current, ground.current, readTable(), {
      activate: (activation) => activate(activation),
      focusStrike: (strike) => focusStrike(strike),
      openTimeSeries: (strike, optionType) => openTimeSeries(strike, optionType),
      pointAt: (hit) => pointAt(hit),
      revealRow: (rowIndex) => revealRow(rowIndex),
    });
    canvas.current = opened;
    return () => opened.dispose();
  }, []);
  useImperativeHandle(
    ref,
    () => ({
      paint: (viewport, view) => canvas.current?.paint(viewport, view),
      align: (view) => canvas.current?.align(view),
    }),
    [],
  );
  useLayoutEffect(() => canvas.current?.setTable(table), [table]);
  useLayoutEffect(() => canvas.current?.repaint(themeName === 'dark'), [themeName]);
  const { source } = table;
  useEffect(() => source.subscribe(() => canvas.current?.requestDrawing()), [source]);

  return (
    <>
      <canvas ref={ground} className="absolute top-0 left-0" />
      {/* biome-ignore lint/a11y/useSemanticElements: its cells are drawn */}
      <canvas
        ref={element}
        tabIndex={0}
        role="grid"
        aria-label="T 型报价表"
        aria-colcount={2 * table.callColumns.length + 1}
        aria-rowcount={table.rows.length}
        className="absolute top-0 left-0 outline-none focus-visible:outline-2 focus-visible:-outline-offset-2 focus-visible:outline-ring"
      />
      <FloatingTooltip position={tip?.position}>{tip && <TradeSideText {...tip} />}</FloatingTooltip>
    </>
  );
}

/** Above the middle of the cell, in pixels of the window. */
function describePrice(
  table: ChainTable,
  hit: ChainHit,
  canvas: HTMLCanvasElement,
  viewport: ChainViewport,
): PriceTip | null {
  const row = optionRowAt(table, hit.rowIndex);
  if (hit.kind !== 'option' || hit.columnIndex === null || !row) return null;
  const columns = columnsOf(table, hit.optionType);
  const key = columns[hit.columnIndex]?.key ?? '';
  if (!isPriceColumn(key)) return null;
  const x =
    contentStart(hit.optionType, columns.length, viewport) +
    hit.columnIndex * CELL_STEP +
    OPTION_CHAIN_COLUMN_WIDTH / 2;
  const y = hit.rowIndex * OPTION_CHAIN_ROW_HEIGHT - viewport.scrollTop;
  const { left, top } = boxIn(document.body, canvas);
  const scale = elementScale(canvas);
  const code = quoteAt(table, table.source.getSnapshot(), hit)?.contract_code.trim();
  const name = [table.productUnd, table.activeExpiration].filter(Boolean).join(' ');
  return {
    position: { x: left + x * scale, y: top + y * scale },
    side: key,
    contract: code || `${name} · ${row.strike} ${sideName(hit.optionType)}`,
  };
}
