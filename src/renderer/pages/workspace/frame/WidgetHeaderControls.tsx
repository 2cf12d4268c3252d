import { type ReactNode, Suspense } from 'react';
import type { WidgetControlProps } from '../../../ground/desk/catalogue/widget-view';
import { hasWidgetView, useWidgetView } from '../../../ground/desk/catalogue/widget-views';
import { TarvikErrorBoundary } from '../../../ground/window/errors/TarvikErrorBoundary';

/** Without its controls a widget is still of use, and can still be removed. */
const NoControls = () => null;

const Apart = ({ children }: { children: ReactNode }) => (
  <TarvikErrorBoundary fallback={NoControls}>
    <Suspense fallback={null}>{children}</Suspense>
  </TarvikErrorBoundary>
);

interface Props {
  type: string;
  controls: WidgetControlProps;
}

type Placement = 'title' | 'center' | 'end';

/** What a type of widget puts into the title bar at the given place; nothing until its code is there. */
export function WidgetHeaderControls({ at, ...props }: Props & { at: Placement }) {
  if (!hasWidgetView(props.type)) return null;
  return (
    <Apart>
      <HeaderControls at={at} {...props} />
    </Apart>
  );
}

function HeaderControls({ type, controls, at }: Props & { at: Placement }) {
  const { HeaderActions, headerActionsPlacement = 'end', HeaderEndActions } = useWidgetView(type);
  const placement = controls.grouped ? 'end' : headerActionsPlacement;
  return (
    <>
      {HeaderActions && placement === at && <HeaderActions {...controls} />}
      {HeaderEndActions && at === 'end' && !controls.grouped && <HeaderEndActions {...controls} />}
    </>
  );
}

/** The entries of a type of widget in its menu. */
export function WidgetMenuItems(props: Props) {
  if (!hasWidgetView(props.type)) return null;
  return (
    <Apart>
      <MenuItems {...props} />
    </Apart>
  );
}

function MenuItems({ type, controls }: Props) {
  const { MoreMenuItems } = useWidgetView(type);
  return MoreMenuItems && <MoreMenuItems {...controls} />;
}
