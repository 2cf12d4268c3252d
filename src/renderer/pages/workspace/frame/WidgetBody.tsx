/*
 * Shows the content of a widget, or whatever has to stand in for it: a notice for an unusable
 * type, a skeleton while waiting, a login notice or an error message. The checks run from the
 * outside in: type, grid readiness, error boundary, trading session, and last the loading of the
 * view.
 */
import { RefreshCw, TriangleAlert } from 'lucide-react';
import { Suspense } from 'react';
import { Button } from '@/ui/Button';
import { WidgetNotice } from '../../../ground/desk/catalogue/WidgetNotice';
import { WidgetSkeleton } from '../../../ground/desk/catalogue/WidgetSkeleton';
import { findWidgetFacts } from '../../../ground/desk/catalogue/widget-catalogue';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { hasWidgetView, useWidgetView } from '../../../ground/desk/catalogue/widget-views';
import {
  type ErrorFallbackProps,
  TarvikErrorBoundary,
} from '../../../ground/window/errors/TarvikErrorBoundary';
import { TradingSessionGate } from './TradingSessionGate';

interface Props {
  type: string;
  /** False while the grid is not ready: a desk full of widgets first shows its frames. */
  contentReady: boolean;
  body: WidgetBodyProps;
}

export function WidgetBody({ type, contentReady, body }: Props) {
  const facts = findWidgetFacts(type);
  // This must come before LoadedBody, which asks for the view without checking that there is one.
  if (!facts || !hasWidgetView(type))
    return <WidgetNotice>该组件已不可用，请删除后重新添加需要的组件。</WidgetNotice>;

  // One skeleton serves both waits, for the grid and for the view, so the frame looks the same
  // throughout.
  const skeleton = <WidgetSkeleton type={type} config={body.config} />;
  if (!contentReady) return skeleton;
  const content = (
    <Suspense fallback={skeleton}>
      <LoadedBody type={type} {...body} />
    </Suspense>
  );
  // The key joins three config fields, with a missing one left empty: a productUnd of 'X' alone
  // gives 'X,,'. The session gate lies inside the boundary, so its errors are caught too.
  return (
    <TarvikErrorBoundary fallback={FailedWidget} resetKey={shownSubject(body)}>
      {facts.requiresTradingSession ? <TradingSessionGate>{content}</TradingSessionGate> : content}
    </TarvikErrorBoundary>
  );
}

/**
 * A component of its own, so that a wait in useWidgetView happens below the Suspense; a component
 * can't be caught by a boundary that it renders itself.
 */
function LoadedBody({ type, ...body }: WidgetBodyProps & { type: string }) {
  const { Body } = useWidgetView(type);
  return <Body {...body} />;
}

/** A widget that fails with the data of one product may well show the next. */
const shownSubject = ({ config }: WidgetBodyProps) =>
  [config.productUnd, config.expiration, config.selectedInstrumentId].join();

/**
 * The retry button allows another attempt with the same product, where the reset key wouldn't
 * change.
 */
const FailedWidget = ({ eventId, resetError }: ErrorFallbackProps) => (
  <WidgetNotice>
    <TriangleAlert className="size-5 text-warning" />
    <p className="font-semibold text-foreground">组件发生错误</p>
    <p>其他组件不受影响。错误编号 {eventId}</p>
    <Button size="xs" variant="outline" onClick={resetError}>
      <RefreshCw />
      重试
    </Button>
  </WidgetNotice>
);
