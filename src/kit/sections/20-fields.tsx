/*
 * Shows form controls side by side in their sizes and states. One row of inputs, a select and a
 * button is repeated for each size, followed by input groups, choice controls and a small form.
 * The controls outside the form get at most a default value and no change handler, so this code
 * holds no state for them. The form is the exception: react-hook-form owns its values and its
 * error.
 */
import { EyeIcon, SearchIcon, UserIcon } from 'lucide-react';
import { useForm } from 'react-hook-form';
import { Button } from '@/ui/Button';
import { Checkbox } from '@/ui/Checkbox';
import { Form, FormControl, FormField, FormItem, FormLabel, FormMessage } from '@/ui/Form';
import { Input } from '@/ui/Input';
import { InputGroup, InputGroupAddon, InputGroupButton, InputGroupInput } from '@/ui/InputGroup';
import { Label } from '@/ui/Label';
import { RadioGroup, RadioGroupItem } from '@/ui/RadioGroup';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import { Slider } from '@/ui/Slider';
import { Switch } from '@/ui/Switch';
import { Textarea } from '@/ui/Textarea';
import { ToggleGroup, ToggleGroupItem } from '@/ui/ToggleGroup';
import { Sample } from '../Sample';

/**
 * Each entry goes to the inputs, the select trigger and the button alike, so it must be a size
 * that all three accept.
 */
const SIZES = ['default', 'sm', 'xs'] as const;

/**
 * Shows a form that already carries an error. Each field's `name` ties it to the entry of the same
 * name in the default values, and `render` passes `field` on to the control, which connects its
 * value, change and blur handling to the form.
 */
function Account() {
  // `errors` puts the message into the form state from outside, as a server reply would, so
  // `account` is in error without a submit or a validation rule. `note` has no entry there and
  // starts without one. Its default is an empty string rather than undefined, which keeps the
  // textarea controlled from the first render.
  const form = useForm({
    defaultValues: { account: '90012', note: '' },
    errors: { account: { type: 'server', message: '账号不存在' } },
  });
  return (
    <Form {...form}>
      <form className="grid w-64 gap-3">
        <FormField
          control={form.control}
          name="account"
          render={({ field }) => (
            <FormItem>
              <FormLabel>资金账号</FormLabel>
              <FormControl>
                <Input {...field} />
              </FormControl>
              <FormMessage />
            </FormItem>
          )}
        />
        <FormField
          control={form.control}
          name="note"
          render={({ field }) => (
            <FormItem>
              <FormLabel>备注</FormLabel>
              <FormControl>
                <Textarea placeholder="选填" {...field} />
              </FormControl>
              <FormMessage />
            </FormItem>
          )}
        />
      </form>
    </Form>
  );
}

/**
 * The three checkbox states come from one array. `'indeterminate' as const` keeps the literal
 * type, since a plain string would be too wide for a checked state. `String(checked)` turns the
 * booleans into valid, distinct keys: `true`, `indeterminate` and `false`. The slider starts as a
 * range from 20 to 70, with one label for each of its two thumbs, in the same order as the values.
 */
function Content() {
  return (
    <>
      {SIZES.map((size) => (
        <Sample key={size} label={`Size ${size}`}>
          <Input size={size} className="w-36" placeholder="合约代码" aria-label="合约代码" />
          <Input size={size} className="w-36" defaultValue="m2605-C-3950" aria-label="合约" />
          <Input size={size} className="w-36" defaultValue="只读" readOnly aria-label="只读" />
          <Input size={size} className="w-24" defaultValue="停用" disabled aria-label="停用" />
          <Input size={size} className="w-24" defaultValue="错误" aria-invalid aria-label="错误" />
          <Select defaultValue="day">
            <SelectTrigger size={size} className="w-28" aria-label="有效期">
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              <SelectItem value="day">当日有效</SelectItem>
              <SelectItem value="ioc">立即成交剩余撤销</SelectItem>
              <SelectItem value="fok" disabled>
                全部成交否则撤销
              </SelectItem>
            </SelectContent>
          </Select>
          <Button size={size}>提交</Button>
        </Sample>
      ))}
      <Sample label="Input group">
        <InputGroup className="w-64">
          <InputGroupAddon>
            <UserIcon />
          </InputGroupAddon>
          <InputGroupInput placeholder="密码" type="password" aria-label="密码" defaultValue="secret" />
          <InputGroupButton size="icon-sm" aria-label="显示密码">
            <EyeIcon />
          </InputGroupButton>
        </InputGroup>
        <InputGroup className="h-7 w-56">
          <InputGroupAddon className="first:pl-2">
            <SearchIcon className="size-3.5" />
          </InputGroupAddon>
          <InputGroupInput className="px-1 text-xs" placeholder="搜索品种" aria-label="搜索品种" />
          <InputGroupButton>清空</InputGroupButton>
        </InputGroup>
      </Sample>
      <Sample label="Choices" className="gap-x-6">
        {[true, 'indeterminate' as const, false].map((checked) => (
          <Label key={String(checked)}>
            <Checkbox defaultChecked={checked} /> 记住账号
          </Label>
        ))}
        <Label className="opacity-50">
          <Checkbox disabled defaultChecked /> 停用
        </Label>
        <RadioGroup defaultValue="open" className="flex gap-4" aria-label="开平">
          <Label>
            <RadioGroupItem value="open" /> 开仓
          </Label>
          <Label>
            <RadioGroupItem value="close" /> 平仓
          </Label>
        </RadioGroup>
        <Label>
          <Switch defaultChecked /> 声音
        </Label>
        <Label>
          <Switch /> 弹窗
        </Label>
        <ToggleGroup type="single" defaultValue="call" aria-label="期权类型">
          <ToggleGroupItem value="call">认购</ToggleGroupItem>
          <ToggleGroupItem value="put">认沽</ToggleGroupItem>
        </ToggleGroup>
        <Slider className="w-40" defaultValue={[20, 70]} thumbLabels={['最小', '最大']} />
      </Sample>
      <Sample label="Form">
        <Account />
      </Sample>
    </>
  );
}

export const section = { title: 'Fields', Content };
