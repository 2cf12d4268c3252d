import { useEffect, useState } from 'react';
import type { CtpLoginStage } from './login-status';

export const PHASE_LABELS = ['账户认证', '状态同步', '完成登录'] as const;

const TICK_MS = 420;

export interface LoginProgressStage {
  readonly phase: number;
  /** In percent: where the stage begins, and what it never goes beyond. */
  readonly start: number;
  readonly cap: number;
}

const CONNECTING = { phase: 0, start: 10, cap: 34 };
const AUTHENTICATING = { phase: 0, start: 34, cap: 60 };

const PROGRESS_STAGES: Readonly<Record<CtpLoginStage, LoginProgressStage>> = {
  idle: CONNECTING,
  connecting: CONNECTING,
  authenticating: AUTHENTICATING,
  'changing-password': AUTHENTICATING,
  initializing: { phase: 1, start: 60, cap: 92 },
  'settlement-finalizing': { phase: 2, start: 99, cap: 99 },
};

export const getLoginProgressStage = (stage: CtpLoginStage) => PROGRESS_STAGES[stage];

/** A login that falls back falls behind, too. */
export function enterStage(progress: number, { start, cap }: LoginProgressStage): number {
  return Math.max(start, Math.min(progress, cap - 4));
}

/** Ever slower towards the cap: moving, but never claiming to be done. */
export function easeProgress(progress: number, { cap }: LoginProgressStage): number {
  return Math.min(cap, progress + Math.max(0.6, (cap - progress) * 0.12));
}

export function useLoginProgress(loginStage: CtpLoginStage) {
  const stage = getLoginProgressStage(loginStage);
  const [progress, setProgress] = useState(stage.start);
  useEffect(() => {
    setProgress((current) => enterStage(current, stage));
    const timer = setInterval(() => setProgress((current) => easeProgress(current, stage)), TICK_MS);
    return () => clearInterval(timer);
  }, [stage]);
  return { progress: Math.round(progress), stage };
}
