// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { IssueReportDialog } from './IssueReportDialog';
import { uploadLogs } from './upload-logs';

vi.mock('./upload-logs', () => ({ uploadLogs: vi.fn() }));
const upload = vi.mocked(uploadLogs);

afterEach(cleanup);

it('asks for a description, keeps it when sending fails, and closes once it is sent', async () => {
  const onOpenChange = vi.fn();
  render(<IssueReportDialog open onOpenChange={onOpenChange} />);
  const submit = () => fireEvent.click(screen.getByRole('button', { name: '提交' }));
  submit();
  expect(screen.getByText('请填写问题描述')).toBeTruthy();
  expect(upload).not.toHaveBeenCalled();

  const description = screen.getByRole<HTMLTextAreaElement>('textbox');
  fireEvent.change(description, { target: { value: '下单无响应' } });
  expect(screen.queryByText('请填写问题描述')).toBeNull();
  upload.mockRejectedValueOnce(new Error('请求超时'));
  submit();
  fireEvent.click(screen.getByRole('button', { name: '提交中...' }));
  await waitFor(submit);
  await waitFor(() => expect(onOpenChange).toHaveBeenCalledWith(false));
  expect(upload.mock.calls).toEqual(Array(2).fill([{ source: 'feedback', note: '下单无响应' }]));
});

it('leaves the next report open when the last one has arrived', async () => {
  let arrive = () => {};
  upload.mockReturnValueOnce(
    new Promise((resolve) => {
      arrive = () => resolve(undefined as never);
    }),
  );
  const onOpenChange = vi.fn();
  const draw = (open: boolean) => <IssueReportDialog open={open} onOpenChange={onOpenChange} />;
  const { rerender } = render(draw(true));
  fireEvent.change(screen.getByRole('textbox'), { target: { value: '无法登录' } });
  fireEvent.click(screen.getByRole('button', { name: '提交' }));
  rerender(draw(false));
  rerender(draw(true));
  arrive();
  await screen.findByRole('button', { name: '提交' });
  expect(onOpenChange).not.toHaveBeenCalled();
});
