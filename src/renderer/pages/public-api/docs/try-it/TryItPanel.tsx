/*
 * Joins the form, the answer and the curl command for one endpoint around the state that useTryIt
 * holds. The inputs write the key, the parameter values and the body text into that state, and the
 * address, command and answer are read back from it. Path and query parameters get an input each,
 * body parameters share one JSON text, and header parameters are left out because the key has its
 * own field.
 */
import { useId } from 'react';
import { toast } from '@/components/toast/toast';
import { Button } from '@/ui/Button';
import { Input } from '@/ui/Input';
import { Label } from '@/ui/Label';
import { Spinner } from '@/ui/Spinner';
import { Textarea } from '@/ui/Textarea';
import { copyTextToClipboard } from '../../access/copy-text';
import type { PublishedEndpoint } from '../model/published-endpoints';
import { CodeBlock } from '../views/DocParts';
import { parameterLocationLabel } from '../views/display-forms';
import { AnswerView } from './AnswerView';
import { outsideBody, takesBody } from './request-parameters';
import { useFillKey } from './use-fill-key';
import { useTryIt } from './use-try-it';

interface Props {
  endpoint: PublishedEndpoint;
  origin: string;
}

/** Sends one real request with the reader's own key. One panel serves one endpoint. */
export function TryItPanel({ endpoint, origin }: Props) {
  // Prefixes the ids of all inputs, so that each label finds its own input even if another panel
  // is on the page. Place and name follow it, which keeps a path and a query parameter of the same
  // name apart.
  const id = useId();
  const request = useTryIt(endpoint, origin);
  // The hook is given the key as it now stands, not just the setter: a key that arrives late must
  // not replace one typed in the meantime, and it can tell only by comparing.
  const { fillKey, isFetching } = useFillKey(request.key, request.changeKey);
  const copyCurl = async () => {
    // The command is asked for anew at the click, so what is copied is the result of renewCurl and
    // not necessarily the text of request.curl on show. The message of success waits until the
    // clipboard has reported back.
    if (await copyTextToClipboard(request.renewCurl())) toast.success('curl 命令已复制');
    else toast.error('复制失败');
  };

  return (
    <section className="flex min-w-0 flex-col gap-4" aria-label="在线调试">
      <h2 className="text-sm font-bold">在线调试</h2>
      <form
        className="flex flex-col gap-3"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew, losing
          // what was typed.
          event.preventDefault();
          // Submitting covers both the button and Enter in an input. The check keeps a second
          // request from starting while one is under way, and `void` marks that the promise is
          // deliberately not awaited here.
          if (!request.isSending) void request.send();
        }}
      >
        <div className="flex flex-col gap-1.5">
          <Label htmlFor={`${id}-key`}>API Key</Label>
          <div className="flex gap-2">
            <Input
              id={`${id}-key`}
              size="sm"
              className="font-mono"
              placeholder="Bearer 后的完整 Key"
              value={request.key}
              onChange={(event) => request.changeKey(event.target.value)}
            />
            <Button variant="outline" size="sm" disabled={isFetching} onClick={fillKey}>
              {isFetching && <Spinner size="sm" />}
              一键填入
            </Button>
          </div>
        </div>
        {outsideBody(endpoint)
          .filter(({ in: place }) => place !== 'header')
          .map(({ name, in: place, required }) => (
            <div key={`${place}:${name}`} className="flex flex-col gap-1.5">
              <Label htmlFor={`${id}-${place}-${name}`}>
                <code className="font-mono text-foreground">{name}</code>
                {required && <span className="text-destructive">*</span>}
                <span className="text-2xs">{parameterLocationLabel(place)}</span>
              </Label>
              <Input
                id={`${id}-${place}-${name}`}
                size="sm"
                className="font-mono"
                value={request.values[name] ?? ''}
                onChange={(event) => request.setValue(name, event.target.value)}
              />
            </div>
          ))}
        {takesBody(endpoint) && (
          <div className="flex flex-col gap-1.5">
            <Label htmlFor={`${id}-body`}>请求体 JSON</Label>
            <Textarea
              id={`${id}-body`}
              className="max-h-80 font-mono"
              spellCheck={false}
              value={request.bodyText}
              onChange={(event) => request.setBodyText(event.target.value)}
            />
          </div>
        )}
        <p className="font-mono text-2xs leading-4 text-muted-foreground wrap-anywhere">{request.url}</p>
        <Button type="submit" size="sm" disabled={request.isSending}>
          {request.isSending && <Spinner size="sm" />}
          {request.isSending ? '请求中…' : '发送请求'}
        </Button>
      </form>
      {request.answer && <AnswerView answer={request.answer} />}
      <div className="flex min-w-0 flex-col gap-2">
        <CodeBlock label="curl">{request.curl}</CodeBlock>
        <Button variant="outline" size="xs" className="self-end" onClick={copyCurl}>
          复制 curl
        </Button>
      </div>
    </section>
  );
}
