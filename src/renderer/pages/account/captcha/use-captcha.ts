import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { failureMessage } from '@/components/query-state/failure-message';
import { authApi, type CaptchaImage } from '../../../ground/session/auth-api';
import { isAliyunCaptchaEnabled } from './aliyun-captcha';

export interface CaptchaState {
  /** What the user typed, or the token of the vendor's challenge. */
  captchaCode: string;
  /** Source of the picture; empty until the first one has arrived. */
  image: string;
  loading: boolean;
  error: string;
  handleCaptchaChange(code: string): void;
  handleCaptchaError(message?: string): void;
  /** Empties the answer and its error and asks for a new picture. */
  resetCaptcha(): void;
  generateCaptcha(): Promise<void>;
}

const GENERATE_FAILED = '验证码生成失败';

/** The captcha of one form. */
export function useCaptcha({ autoGenerate = true }: { autoGenerate?: boolean } = {}): CaptchaState {
  const [captchaCode, setCaptchaCode] = useState('');
  const [image, setImage] = useState('');
  const [loading, setLoading] = useState(false);
  const [error, setError] = useState('');
  const running = useRef<Promise<void> | null>(null);
  /** The picture on its way has been asked for before the form was begun anew: another form's may count by now. */
  const isOutdated = useRef(false);
  const vendorEnabled = isAliyunCaptchaEnabled();

  const generateCaptcha = useCallback((): Promise<void> => {
    if (vendorEnabled) {
      setCaptchaCode('');
      setImage('');
      setError('');
      return Promise.resolve();
    }
    if (running.current) return running.current;
    const fetchPicture = async () => {
      setLoading(true);
      try {
        let reply: CaptchaImage;
        do {
          isOutdated.current = false;
          reply = await authApi.generateCaptcha();
        } while (isOutdated.current);
        if (reply.image) {
          setImage(reply.image);
          setCaptchaCode('');
        } else {
          setError(reply.message || GENERATE_FAILED);
        }
      } catch (failure) {
        setError(failureMessage(failure, GENERATE_FAILED));
      } finally {
        running.current = null;
        setLoading(false);
      }
    };
    running.current = fetchPicture();
    return running.current;
  }, [vendorEnabled]);

  const handleCaptchaChange = useCallback((code: string) => {
    setCaptchaCode(code);
    setError('');
  }, []);

  const handleCaptchaError = useCallback((message = '') => setError(message), []);

  const resetCaptcha = useCallback(() => {
    setCaptchaCode('');
    setError('');
    isOutdated.current = true;
    void generateCaptcha();
  }, [generateCaptcha]);

  useEffect(() => {
    if (autoGenerate && !vendorEnabled) void generateCaptcha();
  }, [autoGenerate, vendorEnabled, generateCaptcha]);

  return useMemo(
    () => ({
      captchaCode,
      image,
      loading,
      error,
      handleCaptchaChange,
      handleCaptchaError,
      resetCaptcha,
      generateCaptcha,
    }),
    [
      captchaCode,
      image,
      loading,
      error,
      handleCaptchaChange,
      handleCaptchaError,
      resetCaptcha,
      generateCaptcha,
    ],
  );
}
