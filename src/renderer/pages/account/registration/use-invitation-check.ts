import { useCallback, useEffect, useRef, useState } from 'react';

export type InvitationStatus = 'idle' | 'validating' | 'valid' | 'invalid' | 'format-error';

export interface InvitationMeta {
  inviterId?: number | string | undefined;
}

export interface InvitationReply {
  valid?: boolean;
  invitation?: { inviter_id?: number | string };
}

interface InvitationState {
  status: InvitationStatus;
  meta: InvitationMeta;
  error: string;
}

const TYPING_PAUSE_MS = 350;
const IDLE: InvitationState = { status: 'idle', meta: {}, error: '' };
const VALIDATING: InvitationState = { status: 'validating', meta: {}, error: '' };

const formatProblem = (code: string) => (/^[A-Za-z0-9]{5}$/.test(code) ? null : '邀请码为5位字母或数字');

/** Checks an invitation code while it is typed. Of overlapping checks only the newest one's answer counts. */
export function useInvitationCheck(
  value: string,
  validateInvitationApi: (code: string) => Promise<InvitationReply>,
) {
  const code = value.trim();
  const [state, setState] = useState(IDLE);
  const sequence = useRef(0);
  const settledCode = useRef<string | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const check = useCallback(
    async (cleaned: string) => {
      sequence.current += 1;
      const thisCheck = sequence.current;
      settledCode.current = null;
      if (!cleaned) return setState(IDLE);
      const problem = formatProblem(cleaned);
      if (problem) {
        settledCode.current = cleaned;
        return setState({ status: 'format-error', meta: {}, error: problem });
      }
      setState(VALIDATING);
      const outcome = await askService(cleaned, validateInvitationApi);
      if (thisCheck !== sequence.current) return;
      settledCode.current = cleaned;
      setState(outcome);
    },
    [validateInvitationApi],
  );

  useEffect(() => {
    sequence.current += 1;
    if (!code) return setState(IDLE);
    setState(VALIDATING);
    timer.current = setTimeout(() => check(code), TYPING_PAUSE_MS);
    return () => clearTimeout(timer.current);
  }, [code, check]);

  const checkNow = () => {
    if (code && code === settledCode.current) return;
    clearTimeout(timer.current);
    void check(code);
  };

  return { ...state, checkNow };
}

async function askService(
  code: string,
  validateInvitationApi: (code: string) => Promise<InvitationReply>,
): Promise<InvitationState> {
  try {
    const { valid, invitation } = await validateInvitationApi(code);
    if (valid) return { status: 'valid', meta: { inviterId: invitation?.inviter_id }, error: '' };
    return { status: 'invalid', meta: {}, error: '邀请码无效，请确认后重试' };
  } catch {
    return { status: 'invalid', meta: {}, error: '验证失败，请稍后重试' };
  }
}
