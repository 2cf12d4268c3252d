import { type FormEvent, useRef, useState } from 'react';
import { failureMessage } from '@/components/query-state/failure-message';
import { toast } from '@/components/toast/toast';
import type { LogUploadInput } from './log-report';
import { uploadLogs } from './upload-logs';

/** One upload at a time, told by a single notice from its start to its end. */
export function useUploadLog(onUploaded: () => void) {
  const [isUploading, setIsUploading] = useState(false);
  const inFlight = useRef(false);

  const start = async (input: LogUploadInput, successMessage: string) => {
    if (inFlight.current) return;
    inFlight.current = true;
    setIsUploading(true);
    const id = toast.loading('正在上传日志...');
    try {
      await uploadLogs(input);
      onUploaded();
      toast(successMessage, { id });
    } catch (failure) {
      toast(failureMessage(failure, '日志上传失败'), { id });
    } finally {
      inFlight.current = false;
      setIsUploading(false);
    }
  };

  return {
    isUploading,
    upload: (input: LogUploadInput = {}) => start({ source: 'login', ...input }, '日志已上传'),
    /** For a form whose field "description" holds what the user has to say. */
    handleSubmit(event: FormEvent<HTMLFormElement>) {
      event.preventDefault();
      const note = String(new FormData(event.currentTarget).get('description') ?? '');
      return start({ source: 'feedback', note }, '问题反馈已提交');
    },
  };
}
