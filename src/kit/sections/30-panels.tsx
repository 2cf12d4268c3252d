/*
 * Shows the display and navigation components: tabs, cards, badges, alerts, icons, a scrolling
 * list and sidebars. Fixed arrays feed the table, the pill tabs and the sidebar, and small
 * components wrap the parts that need their own state or more markup. The period tabs are the only
 * part that keeps state in this code. Everything is joined in one Content component, which the
 * exported section offers under its title.
 */
import { InfoIcon, TriangleAlertIcon } from 'lucide-react';
import { useState } from 'react';
import { Alert, AlertDescription } from '@/components/Alert';
import { Badge } from '@/components/Badge';
import { IconifyIcon } from '@/components/icons/IconifyIcon';
import { PillTabs } from '@/components/navigation/PillTabs';
import { SidebarLayout } from '@/components/navigation/SidebarLayout';
import { SidebarNavigation } from '@/components/navigation/SidebarNavigation';
import {
  FlowIcon,
  FormulaIcon,
  GexIcon,
  StrategyBuilderIcon,
  VolatilityIcon,
} from '@/renderer/ground/icons/feature-icons';
import { Avatar, AvatarFallback } from '@/ui/Avatar';
import { Card, CardAction, CardContent, CardHeader, CardTitle } from '@/ui/Card';
import { Progress } from '@/ui/Progress';
import { ScrollArea } from '@/ui/ScrollArea';
import { Separator } from '@/ui/Separator';
import { Skeleton } from '@/ui/Skeleton';
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/ui/Table';
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/ui/Tabs';
import { Sample } from '../Sample';

/**
 * `average` is text that is already formatted and is shown as it stands, so its decimals may
 * differ from row to row. `profit` stays a number because the table needs its sign for the colour
 * and formats it itself. `code` serves as the React key and must be unique.
 */
const POSITIONS = [
  { code: 'm2605', side: '多', volume: 20, average: '3,905.0', profit: 1400 },
  { code: 'm2605-C-3950', side: '空', volume: 15, average: '62.5', profit: 675 },
  { code: 'cu2603', side: '多', volume: 3, average: '78,420', profit: -4650 },
];
/**
 * Each label doubles as its key, so the labels must differ from each other. The scrolling list
 * further down reuses this array.
 */
const PERIODS = ['分时', '1 分', '5 分', '日线', '周线'].map((label) => ({ key: label, label }));

/**
 * Both sidebar variants get these same items, so each entry carries what either may need. The `id`
 * is what `activeId` is matched with; `profile` is the one chosen below. The `href` values are
 * fragments, so following one changes only the hash and loads no other page.
 */
const PAGES = [
  {
    id: 'profile',
    icon: 'lucide:user',
    title: '个人资料',
    description: '头像、昵称与联系方式',
    label: '个人资料',
    href: '#profile',
  },
  {
    id: 'security',
    icon: 'lucide:shield',
    title: '账号安全',
    description: '密码与登录设备',
    label: '账号安全',
    href: '#security',
  },
];

/**
 * Holds the selection for one row of pill tabs. Each instance has its own state, so choosing a
 * period in the primary row leaves the soft row as it is.
 */
function Periods({ variant }: { variant: 'primary' | 'soft' }) {
  // The initial value must equal a key in the periods array character for character, including the
  // space, or no tab would match it.
  const [period, setPeriod] = useState('5 分');
  return <PillTabs variant={variant} items={PERIODS} activeKey={period} onChange={setPeriod} />;
}

/**
 * Lays the rows out with the plain table parts, without column definitions. Number columns repeat
 * `text-right` on head and cell, because alignment is set on each cell separately. In the profit
 * cell both branches carry it too, since the condition picks the whole class string. With
 * `signDisplay: 'always'` and two decimals, 1400 reads `+1,400.00` and -4650 reads `-4,650.00`.
 */
function Positions() {
  return (
    <Table>
      <TableHeader>
        <TableRow>
          <TableHead>合约</TableHead>
          <TableHead>方向</TableHead>
          <TableHead className="text-right">数量</TableHead>
          <TableHead className="text-right">均价</TableHead>
          <TableHead className="text-right">浮动盈亏</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {POSITIONS.map(({ code, side, volume, average, profit }) => (
          <TableRow key={code}>
            <TableCell className="font-semibold">{code}</TableCell>
            <TableCell className={side === '多' ? 'text-up' : 'text-down'}>{side}</TableCell>
            <TableCell className="text-right">{volume}</TableCell>
            <TableCell className="text-right">{average}</TableCell>
            <TableCell className={profit > 0 ? 'text-right text-up' : 'text-right text-down'}>
              {profit.toLocaleString('zh-CN', { signDisplay: 'always', minimumFractionDigits: 2 })}
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  );
}

/**
 * The third set of pill tabs has a fixed `activeKey` and an empty handler, so its selection stays
 * on `a`; it is there for the disabled tab. The scroll area is 96 px high at the default root font
 * size, and the vertical padding of its five rows alone takes 60 px, so with the text added the
 * list overflows and scrolls. The last badge uses `asChild` to give its look to a real button. The
 * last alert leaves out the icon to show the text at full width.
 */
function Content() {
  return (
    <>
      <Sample label="Tabs over a table">
        <Card className="w-full max-w-2xl">
          <Tabs defaultValue="positions">
            <TabsList>
              <TabsTrigger value="positions">持仓</TabsTrigger>
              <TabsTrigger value="orders">委托</TabsTrigger>
              <TabsTrigger value="trades">成交</TabsTrigger>
              <TabsTrigger value="conditions" disabled>
                条件单
              </TabsTrigger>
            </TabsList>
            <TabsContent value="positions">
              <Positions />
            </TabsContent>
          </Tabs>
        </Card>
      </Sample>
      <Sample label="Pill tabs: primary, soft, with a disabled tab">
        <Periods variant="primary" />
        <Periods variant="soft" />
        <PillTabs
          items={[
            { key: 'a', label: '认购' },
            { key: 'b', label: '认沽', disabled: true },
          ]}
          activeKey="a"
          onChange={() => {}}
        />
      </Sample>
      <Sample label="Card, skeleton, progress, avatar">
        <Card className="w-72">
          <CardHeader>
            <CardTitle>豆粕 2605</CardTitle>
            <span className="text-up">3,912</span>
            <CardAction>
              <Badge variant="secondary">主</Badge>
            </CardAction>
          </CardHeader>
          <CardContent className="grid gap-2">
            <Skeleton className="h-3 w-2/3" />
            <Skeleton className="h-3" />
            <Progress value={60} aria-label="进度" />
          </CardContent>
        </Card>
        <Avatar>
          <AvatarFallback>林</AvatarFallback>
        </Avatar>
      </Sample>
      <Sample label="A list that scrolls, with lines between its parts">
        <ScrollArea className="h-24 w-40 rounded-md border">
          {PERIODS.map(({ key, label }) => (
            <div key={key}>
              <p className="px-2 py-1.5">{label}</p>
              <Separator />
            </div>
          ))}
        </ScrollArea>
      </Sample>
      <Sample label="Badges">
        {(['default', 'secondary', 'destructive', 'outline'] as const).map((variant) => (
          <Badge key={variant} variant={variant}>
            2605 主
          </Badge>
        ))}
        <Badge asChild variant="outline">
          <button type="button">2609</button>
        </Badge>
      </Sample>
      <Sample label="Alerts" className="grid max-w-xl">
        <Alert>
          <InfoIcon />
          <AlertDescription>建议调整以下参数：放宽到期日范围，或降低最低胜率。</AlertDescription>
        </Alert>
        <Alert variant="destructive">
          <TriangleAlertIcon />
          <AlertDescription>交易连接已断开，委托状态以重新连接后的查询为准。</AlertDescription>
        </Alert>
        <Alert>
          <AlertDescription>没有图标的提示使用整行宽度。</AlertDescription>
        </Alert>
      </Sample>
      <Sample label="Icons" className="gap-4">
        <VolatilityIcon />
        <StrategyBuilderIcon />
        <FlowIcon />
        <GexIcon />
        <FormulaIcon />
        <IconifyIcon icon="lucide:lock" />
        <IconifyIcon icon="uil:history" width={16} height={16} />
        <IconifyIcon icon="material-symbols:check-circle" className="text-primary-ink" />
      </Sample>
      <Sample label="Sidebar navigation, as buttons and as links">
        {(['descriptive', 'link'] as const).map((variant) => (
          <SidebarLayout
            key={variant}
            className="h-52 lg:p-0"
            sidebarClassName="w-56 border-r"
            contentClassName="p-4"
            sidebar={<SidebarNavigation variant={variant} activeId="profile" items={PAGES} />}
          >
            个人资料
          </SidebarLayout>
        ))}
      </Sample>
    </>
  );
}

export const section = { title: 'Panels', Content };
