import { DEMO_TRADING_LOGIN } from '../gateway/demo-login';
import type { ServedFile } from './http-server';
import { plainPage } from './plain-page';

const { userId, password } = DEMO_TRADING_LOGIN;

/** What the "?" beside the trading account leads to. */
export const serveHelpPage = (): ServedFile =>
  plainPage(
    '交易登录帮助',
    `<h2>资金账号</h2>
<p>这里是模拟市场，资金和成交都是虚构的。演示账户在每家期货公司都能登录：资金账号 <b>${userId}</b>，交易密码 <b>${password}</b>。
连接真实柜台时，请使用期货公司提供的资金账号。</p>
<h2>修改密码</h2>
<p>在登录窗口点击交易密码右侧的“修改密码”，输入旧密码和新密码，无需先登录。修改的是交易密码，终端的登录密码在“个人设置”的“安全与账户”中修改。</p>
<h2>测速</h2>
<p>一家期货公司有多条交易线路。“测速”连接每一条并显示用时，选中一条后点“确定”，即用该线路登录。测速不会登录账户，也不会发出委托。</p>`,
  );
