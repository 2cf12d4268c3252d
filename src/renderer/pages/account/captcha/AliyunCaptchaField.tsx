import { type Ref, useEffect, useId, useImperativeHandle, useRef, useState } from 'react';
import { cn } from '@/ui/cn';
import { Label } from '@/ui/Label';
import {
  type AliyunInstance,
  formatInitError,
  formatVerifyFail,
  getAliyunCaptchaPublicConfig,
  loadAliyunCaptchaScript,
  vendorWindow,
} from './aliyun-captcha';

/** The vendor's popup needs a moment between its creation and its first showing. */
export const OPEN_DELAY_MS = 50;

export interface AliyunCaptchaHandle {
  /** Shows the challenge, at once or as soon as there is one. */
  open(): void;
}

interface AliyunCaptchaFieldProps {
  /** The token of the solved challenge; a fresh challenge comes when it is emptied. */
  value: string;
  onSolved(token: string): void;
  onError?(message: string): void;
  onFail?(message: string): void;
  onDismiss?(): void;
  disabled?: boolean;
  hideLabel?: boolean;
  error?: string;
  mode?: 'popup' | 'embed';
  autoOpen?: boolean;
  className?: string;
  ref?: Ref<AliyunCaptchaHandle>;
}

/** The vendor's slider challenge. As a popup it shows nothing of its own. */
export function AliyunCaptchaField(props: AliyunCaptchaFieldProps) {
  const { value, disabled = false, hideLabel = false, error = '', mode = 'popup', className, ref } = props;
  const [config] = useState(getAliyunCaptchaPublicConfig);
  const [script, setScript] = useState<{ ready: boolean; error: string }>({ ready: false, error: '' });
  const [mount, setMount] = useState(0);
  const hostId = `aliyun-captcha-${useId().replace(/\W/g, '')}`;
  const triggerId = `${hostId}-trigger`;
  const instance = useRef<AliyunInstance | null>(null);
  const openPending = useRef(false);
  const latest = useRef(props);
  useEffect(() => {
    latest.current = props;
  });

  useEffect(() => {
    if (!config) return;
    vendorWindow.AliyunCaptchaConfig = { region: config.region, prefix: config.prefix };
    loadAliyunCaptchaScript().then(
      () => setScript({ ready: true, error: '' }),
      (failure: unknown) => {
        const message = formatInitError(failure);
        setScript({ ready: false, error: message });
        latest.current.onError?.(message);
      },
    );
  }, [config]);

  const show = (): boolean => {
    if (!instance.current) return false;
    try {
      if (!instance.current.show) throw new Error('no show');
      instance.current.show();
    } catch {
      document.getElementById(triggerId)?.click();
    }
    return true;
  };
  const showRef = useRef(show);

  // biome-ignore lint/correctness/useExhaustiveDependencies: every mount is a challenge of its own
  useEffect(() => {
    if (!config || !script.ready || !vendorWindow.initAliyunCaptcha) return;
    let current = true;
    let opening: ReturnType<typeof setTimeout> | undefined;
    vendorWindow.initAliyunCaptcha({
      SceneId: config.sceneId,
      mode,
      element: `#${hostId}`,
      button: `#${triggerId}`,
      immediate: mode === 'embed',
      language: 'cn',
      timeout: 10_000,
      slideStyle: { width: 360, height: 40 },
      getInstance(created: AliyunInstance) {
        if (!current) return;
        instance.current = created;
        if (!openPending.current && !(mode === 'popup' && latest.current.autoOpen)) return;
        openPending.current = false;
        opening = setTimeout(() => showRef.current(), OPEN_DELAY_MS);
      },
      success(captchaVerifyParam: unknown) {
        const token = String(captchaVerifyParam ?? '');
        if (token) latest.current.onSolved(token);
        setMount((number) => number + 1);
      },
      fail(result: unknown) {
        const { onFail, onError } = latest.current;
        (onFail ?? onError)?.(formatVerifyFail(result));
      },
      onError: (failure: unknown) => latest.current.onError?.(formatInitError(failure)),
      onClose: (reason: unknown) => reason === 'userDismiss' && latest.current.onDismiss?.(),
    });
    return () => {
      current = false;
      clearTimeout(opening);
      try {
        instance.current?.destroyCaptcha?.();
      } catch {
        // The next challenge does not depend on how the last one ended.
      }
      instance.current = null;
    };
  }, [config, script.ready, mode, mount, hostId, triggerId]);

  const hadToken = useRef(false);
  useEffect(() => {
    if (hadToken.current && !value) setMount((number) => number + 1);
    hadToken.current = value !== '';
  }, [value]);

  useImperativeHandle(ref, () => ({
    open() {
      if (showRef.current()) return;
      openPending.current = true;
      setMount((number) => number + 1);
    },
  }));

  if (!config) return null;
  const elements = (
    <>
      <div key={mount} id={hostId} />
      <button id={triggerId} type="button" tabIndex={-1} aria-hidden="true" className="hidden" />
    </>
  );
  if (mode === 'popup') return <div className="pointer-events-none absolute size-0">{elements}</div>;
  return (
    <div className={cn('grid gap-1.5', disabled && 'pointer-events-none opacity-50', className)}>
      <Label className={cn(hideLabel && 'sr-only')}>安全验证</Label>
      {script.error && <p className="text-destructive">{script.error}</p>}
      {!script.ready && !script.error && <p className="text-muted-foreground">正在加载验证…</p>}
      {elements}
      {error && (
        <p role="status" className="text-destructive">
          {error}
        </p>
      )}
    </div>
  );
}
