import { useEffect } from 'react';
import { useNavigation } from '../ground/navigation/navigation';
import workspacePage from '../pages/workspace/workspace.page';
import { useAskedStopChange } from '../shared/trading/feedback/asked-stop-change';

/** Takes the user to the workspace, which opens the stop order that he wants to change. */
export function AskedStopChange() {
  const isAsked = useAskedStopChange(({ asked }) => asked !== undefined);
  const { push } = useNavigation();
  useEffect(() => {
    if (isAsked) push(workspacePage.path);
  }, [isAsked, push]);
  return null;
}
