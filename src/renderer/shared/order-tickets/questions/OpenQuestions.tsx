import { useEffect } from 'react';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { CtpTradingContext } from '../../trading/provider/trading-context';
import { endQuestions, QuestionId, useOpenQuestions } from './open-questions';

/** The questions of the active tab. They end when the user looks elsewhere. */
export function OpenQuestions() {
  const questions = useOpenQuestions((state) => state.questions);
  const activeTabId = useWorkspaceStore((state) => state.activeTabId);
  useEffect(() => () => void endQuestions((tabId) => tabId === activeTabId), [activeTabId]);
  return questions
    .filter(({ tabId }) => tabId === undefined || tabId === activeTabId)
    .map(({ id, core, content }) => (
      <CtpTradingContext key={id} value={core}>
        <QuestionId value={id}>{content}</QuestionId>
      </CtpTradingContext>
    ));
}
