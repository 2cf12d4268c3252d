import type { Page } from 'playwright-core';
import { ServiceClient } from '@/local-market/service/testing/service-client';
import { type Camera, PAGE } from './camera';

const RULER = 'section[aria-label=策略选择]';
const PLOT = '[aria-label=策略盈亏图]';
const DIALOG = '[role=dialog]';

const metric = (name: string) => `${PAGE} div:has(> span > span:text-is("${name}"))`;
const slider = (name: string) => `[role=slider][aria-label^="${name}"]`;

/** From the list at the right edge, which is closed again. */
export async function chooseStrategy(camera: Camera, strategy: string): Promise<void> {
  const entry = camera.page.locator(`button[aria-label="${strategy}"]`);
  if (!(await entry.isVisible())) await camera.click('[aria-label=策略构建]');
  await camera.click(entry);
  await camera.click('[aria-label=策略构建]');
}

/** The pictures of the strategy builder's help. */
export async function takeStrategy(camera: Camera): Promise<void> {
  const { page } = camera;
  const pressTimes = (key: string, times: number) =>
    Array.from({ length: times }, () => () => page.keyboard.press(key));

  await camera.size(1240, 860);
  await camera.open('/strategy/builder/M2609', '策略下单');
  await camera.click('text=图表');
  await chooseStrategy(camera, '买入跨式期权');
  await camera.save('teaching/strategyPageOverview.png', PAGE);
  await camera.save('teaching/keyStats.png', metric('净支出'), metric('盈利概率'));
  await camera.save('teaching/greekStats.png', metric('$Delta'), metric('$Theta'));
  // Wide parts are read best from a narrow page.
  await camera.size(900, 860);
  await camera.save('teaching/strikeSelector.png', RULER);
  await camera.save(
    'teaching/controlPanel.png',
    `${PAGE} >> text=/^日期/`,
    slider('标的范围'),
    slider('隐波'),
    'text=合约价值',
  );

  const leg = camera.find(`${RULER} button:has-text("3400P")`);
  await camera.click(leg);
  await camera.save('teaching/optionCardModal.png', DIALOG);
  await camera.press('Escape');
  await leg.focus();
  await camera.film('teaching/strikeSelector.webp', [RULER], pressTimes('ArrowLeft', 8));

  await camera.find(slider('日期')).focus();
  await camera.film('teaching/profitChart.gif', [PLOT, slider('日期')], pressTimes('PageUp', 12));
  await camera.press('Home');
  await camera.find(slider('隐波')).focus();
  await camera.film('teaching/ivMultiplier.gif', [PLOT, slider('隐波')], pressTimes('ArrowRight', 12));

  await camera.click('[aria-label=选择希腊字母]');
  await camera.save('teaching/greekOutputSelector.png', '[role=menu]', `${PAGE} >> text=合约价值`);
  await camera.press('Escape');
  await camera.click('text=表格');
  await camera.save('teaching/profitLossTable.png', `${PAGE} div:has(> table)`);
  await camera.click('text=图表');

  await camera.size(1240, 860);
  await camera.click('text=回测模拟');
  await camera.save('teaching/simulatedProfitDialog.png', DIALOG);
  await camera.press('Escape');

  await chooseStrategy(camera, '日历看涨价差');
  await camera.size(900, 860);
  await camera.save('teaching/multiExpiryStrategy.png', PLOT);
  await camera.save('teaching/multiExpiryTags.png', RULER);
}

/** Keeps a straddle with the service, as other terminals do. Yields its code. */
export async function saveTrade(page: Page): Promise<string> {
  const webOrigin = await page.evaluate<string>('quorvaneServiceSettings.webOrigin');
  const service = new ServiceClient({ webOrigin, brokerUrl: '' });
  const { clientToken: token } = (await service.signIn('another')).result;
  const legOf = (right: 'C' | 'P', basis: number) => ({
    symbol: `M:260818:${right}:3400`,
    instr: `M:202609:${right}:3400`,
    quantity: 1,
    basis,
    multiplier: 10,
  });
  const strategy = { symbol: 'M2609', items: [legOf('C', 104), legOf('P', 142)] };
  const body = { name: '豆粕买入跨式', strategy, expiration: '2026-08-18', definitionId: 0 };
  return (await service.call('POST', 'trade/save', { token, body })).result.code;
}

export async function takeSavedTrade(camera: Camera, code: string): Promise<void> {
  await camera.size(1240, 860);
  await camera.open(`/strategy/builder/${code}`, '盈亏曲线');
  await camera.click('text=盈亏曲线');
  await camera.save('teaching/tradeProfitDialog.png', DIALOG);
  await camera.press('Escape');
}

/** From the page of the interface kit: the terminal has no way to this dialog. */
export async function takeSaveForm(camera: Camera, kit: string): Promise<void> {
  await camera.page.goto(`${kit}?theme=dark&section=96-save-trade`);
  await camera.click('text=保存交易');
  await camera.save('teaching/saveTradeModal.png', DIALOG);
}
