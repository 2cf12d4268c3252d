import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { signIn, startTerminal, type Terminal } from './terminal';
import { anotherCode, readCaptcha, smsCode } from './verification';

/** A picture of one dot. */
const PICTURE = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
);

let terminal: Terminal;
let page: Page;
let phone = '13912345678';
let password = 'first-password';

beforeAll(async () => {
  terminal = await startTerminal();
  page = await terminal.page('/login');
});
afterAll(() => terminal?.stop());

const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
const dialog = (name: string) => page.getByRole('dialog', { name });

async function openSettings() {
  await press('打开用户菜单');
  await page.getByRole('menuitem', { name: '个人设置' }).click();
  return dialog('个人设置');
}

async function signOut(): Promise<void> {
  await press('打开用户菜单');
  await page.getByRole('menuitem', { name: '退出登录' }).click();
  await page.waitForURL(/#\/login/);
}

it('registers with a code by SMS', async () => {
  await press('注册账号');
  await page.getByRole('textbox', { name: '手机号' }).fill(phone);
  await page.getByLabel('密码', { exact: true }).fill(password);
  await page.getByLabel('确认密码').fill(password);
  await press('获取短信验证码');

  const captcha = dialog('安全验证');
  const letters = await readCaptcha(captcha);
  await captcha.getByRole('textbox').fill(letters === '0000' ? '1111' : '0000');
  await captcha.getByRole('textbox').press('Enter');
  await captcha.getByText('图形验证码错误').waitFor();
  await captcha.getByRole('textbox').fill(await readCaptcha(captcha));
  await captcha.getByRole('textbox').press('Enter');

  const code = await smsCode(terminal, phone, 'register');
  const field = page.getByRole('textbox', { name: '短信验证码' });
  await field.fill(anotherCode(code));
  await press('注册');
  await page.getByText('短信验证码错误').waitFor();
  await field.fill(code);
  await press('注册');
  await page.waitForURL(/#\/market/);
});

it('changes profile, phone and password while the page behind goes on', async () => {
  const behind = await page.getByRole('main').elementHandle();

  const settings = await openSettings();
  await settings.getByRole('textbox', { name: '昵称' }).fill('老王');
  const picture = { name: 'dot.png', mimeType: 'image/png', buffer: PICTURE };
  await settings.locator('input[type=file]').setInputFiles(picture);
  await settings.getByRole('button', { name: '保存' }).click();
  await page.getByAltText('老王').waitFor();
  await settings.getByRole('button', { name: '安全与账户' }).click();

  await settings.getByRole('button', { name: '更换' }).click();
  phone = '13700001111';
  const newPhone = dialog('更换手机号');
  await newPhone.getByLabel('新手机号').fill(phone);
  await newPhone.getByRole('button', { name: '获取验证码' }).click();
  await newPhone.getByLabel('验证码').fill(await smsCode(terminal, phone, 'change_phone'));
  await newPhone.getByRole('button', { name: '确认' }).click();
  await settings.getByText(`当前绑定：${phone}`).waitFor();

  await settings.getByRole('button', { name: '修改' }).click();
  const newPassword = dialog('修改密码');
  await newPassword.getByLabel('当前密码').fill('wrong');
  for (const label of ['新密码', '确认新密码']) {
    await newPassword.getByLabel(label, { exact: true }).fill('second-password');
  }
  await newPassword.getByRole('button', { name: '确认修改' }).click();
  await newPassword.getByText('当前密码错误').waitFor();
  await newPassword.getByLabel('当前密码').fill(password);
  await newPassword.getByRole('button', { name: '确认修改' }).click();
  await newPassword.waitFor({ state: 'detached' });

  expect(await behind?.evaluate((element) => element.isConnected)).toBe(true);
  await page.keyboard.press('Escape');
  await signOut();
  await expect.poll(() => page.getByRole('textbox', { name: '手机号' }).inputValue()).toBe(phone);
});

it('resets a forgotten password', async () => {
  await page.getByRole('textbox', { name: '手机号' }).fill(phone);
  await press('忘记密码');
  const reset = dialog('重置密码');
  await reset.getByLabel('图形验证码').fill(await readCaptcha(reset));
  await reset.getByRole('button', { name: '获取验证码' }).click();
  await reset.getByLabel('验证码', { exact: true }).fill(await smsCode(terminal, phone, 'reset'));
  await reset.getByRole('button', { name: '下一步' }).click();
  password = 'third-password';
  await reset.getByLabel('新密码').fill(password);
  await reset.getByLabel('确认密码').fill(password);
  await reset.getByRole('button', { name: '确认提交' }).click();
  await reset.waitFor({ state: 'detached' });
});

it('signs in by code and deletes the account', async () => {
  await press('短信验证码登录');
  const captcha = page.getByLabel('图形验证码');
  await captcha.fill(await readCaptcha(page));
  await press('获取验证码');
  await page.getByRole('textbox', { name: '短信验证码' }).fill(await smsCode(terminal, phone, 'login'));
  await press('登录');
  await page.waitForURL(/#\/market/);

  const settings = await openSettings();
  await settings.getByRole('button', { name: '安全与账户' }).click();
  await settings.getByRole('button', { name: '删除' }).click();
  const deletion = dialog('注销账户');
  await deletion.getByLabel('图形验证码').fill(await readCaptcha(deletion));
  await deletion.getByRole('button', { name: '获取验证码' }).click();
  await deletion.getByLabel('验证码', { exact: true }).fill(await smsCode(terminal, phone, 'delete'));
  await deletion.getByRole('button', { name: '确认注销' }).click();
  await deletion.getByText('确认注销账户？').waitFor();
  await deletion.getByRole('button', { name: '确认注销' }).click();
  await page.waitForURL(/#\/login/);

  await signIn(page, { phone, password });
  await page.getByText('手机号或密码错误').waitFor();
});
