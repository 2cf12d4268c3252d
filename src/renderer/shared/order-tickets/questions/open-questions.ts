import { createContext, type ReactNode, use, useCallback } from 'react';
import { create } from 'zustand';
import { getActiveTab } from '../../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { useTradingCore } from '../../trading/provider/trading-context';
import type { TradingCore } from '../../trading/provider/trading-core';

interface OpenQuestion {
  readonly id: string;
  /** Absent when it was asked before there was any tab: it then stands above whichever is looked at. */
  readonly tabId: string | undefined;
  /** Trading as the widget has it that asks: a template's widgets send nothing. */
  readonly core: TradingCore;
  readonly content: ReactNode;
  /** What was asked about is being done. */
  readonly isAnswered?: boolean;
}

/** What the trading tables ask before they send anything. Like a ticket it outlives a short break of the session. */
export const useOpenQuestions = create<{ readonly questions: readonly OpenQuestion[] }>()(() => ({
  questions: [],
}));

function drop(isGone: (question: OpenQuestion) => boolean): boolean {
  const { questions } = useOpenQuestions.getState();
  const kept = questions.filter((question) => !isGone(question));
  if (kept.length < questions.length) useOpenQuestions.setState({ questions: kept });
  return questions.some((question) => !kept.includes(question) && !question.isAnswered);
}

/** Yields whether there were any on these tabs that had not been answered. */
export const endQuestions = (isEnded: (tabId: string) => boolean): boolean =>
  drop(({ tabId }) => isEnded(tabId ?? useWorkspaceStore.getState().activeTabId ?? ''));

/** Shows a question above the active tab. What it is about it follows itself: its widget may be gone meanwhile. */
export function useAsk(): (write: (close: () => void) => ReactNode) => void {
  const core = useTradingCore('useAsk');
  return useCallback(
    (write) => {
      const tabId = getActiveTab(useWorkspaceStore.getState())?.id;
      const id = crypto.randomUUID();
      const content = write(() => drop((question) => question.id === id));
      useOpenQuestions.setState(({ questions }) => ({
        questions: [...questions, { id, tabId, core, content }],
      }));
    },
    [core],
  );
}

/** The question that a part of it stands in. */
export const QuestionId = createContext('');

/** For a question that stays until it is known what has become of its answer: nobody may call that unsent. */
export function useNoteAnswer(): (isAnswered: boolean) => void {
  const id = use(QuestionId);
  return (isAnswered) =>
    useOpenQuestions.setState(({ questions }) => ({
      questions: questions.map((question) => (question.id === id ? { ...question, isAnswered } : question)),
    }));
}
