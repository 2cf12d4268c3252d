// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react';
import { useForm } from 'react-hook-form';
import { afterEach, expect, it } from 'vitest';
import { Form, FormControl, FormField, FormItem, FormLabel, FormMessage } from './Form';
import { Input } from './Input';
import { InputGroup, InputGroupInput } from './InputGroup';

afterEach(cleanup);

/**
 * An undefined message means no error at all, while an empty one still makes an error, only
 * without words. The errors option puts it in from outside, with no validation run.
 */
function Fields({ message }: { message?: string }) {
  const form = useForm({
    defaultValues: { account: '', password: '' },
    errors: message === undefined ? {} : { account: { type: 'server', message } },
  });
  return (
    <Form {...form}>
      {(['account', 'password'] as const).map((name) => (
        <FormField
          key={name}
          control={form.control}
          name={name}
          render={({ field }) => (
            <FormItem>
              <FormLabel>{name}</FormLabel>
              <FormControl>
                <Input {...field} />
              </FormControl>
              <FormMessage>{name === 'account' && '资金账号'}</FormMessage>
            </FormItem>
          )}
        />
      ))}
    </Form>
  );
}

// The columns after the message are aria-invalid, the text shown and the number of ids in
// aria-describedby. An error adds the message's id to the description's, so one becomes two, even
// when it has no words.
it.each([
  ['no error', undefined, 'false', '资金账号', 1],
  ['an error', '账号不存在', 'true', '账号不存在', 2],
  ['an error without words', '', 'true', undefined, 2],
])('ties a control to its label and message: %s', (_name, message, invalid, shown, described) => {
  render(<Fields message={message} />);
  const account = screen.getByLabelText('account');
  // Both fields come from the same render function, so this shows that each FormItem makes ids of
  // its own.
  expect(account).not.toBe(screen.getByLabelText('password'));
  expect(account.getAttribute('aria-invalid')).toBe(invalid);
  const ids = account.getAttribute('aria-describedby')?.split(' ') ?? [];
  expect(ids).toHaveLength(described);
  // Finds the account's message or none: the password field passes false as its children and has
  // no error, so it draws no paragraph.
  const text = document.querySelector('[data-slot=form-message]');
  expect(text?.textContent).toBe(shown);
  // Without words there is no paragraph to compare with, so the last row stops at the count.
  if (described === 2 && text) expect(ids).toContain(text.id);
});

// There is no FormField around the label, so the field context is still null and the hook throws
// while rendering.
it('refuses parts outside a field', () => {
  expect(() => render(<FormLabel />)).toThrow('useFormField should be used within <FormField>');
});

/**
 * Passes no control to FormField: Controller then takes it from the form context that Form
 * provides.
 */
function Grouped() {
  return (
    <Form {...useForm({ defaultValues: { account: '' } })}>
      <FormField
        name="account"
        render={({ field }) => (
          <InputGroup>
            <FormControl>
              <InputGroupInput {...field} />
            </FormControl>
          </InputGroup>
        )}
      />
    </Form>
  );
}

// FormControl hands its own data-slot down to its child, and InputGroupInput has to override it.
it('leaves a control the mark by which its group shows the focus', () => {
  render(<Grouped />);
  expect(screen.getByRole('textbox').dataset.slot).toBe('input-group-control');
});
