export const AUTH_MESSAGES = {
  OPERATION_FAILED: '操作失败，请稍后重试',
  OUTCOME_UNKNOWN: '结果未知，正在确认...',
  PASSWORD_UNKNOWN: '结果未知，密码可能已经修改，请重新登录确认',
  CHECK_INPUT: '请检查输入',
  CAPTCHA_REQUIRED: '请先完成图形验证码验证',
  LOGIN_FAILED: '登录失败，请稍后重试',
  LOGIN_SUCCESS: '登录成功',
  ACCOUNT_CREATED: '您的账号已成功创建',
  REGISTER_FAILED: '注册失败，请稍后重试',
  REGISTER_SUCCESS: '注册成功',
  RESET_PASSWORD_FAILED: '密码重置失败，请稍后重试',
  RESET_PASSWORD_SUCCESS: '密码重置成功，请使用新密码登录',
  VERIFY_CODE_FAILED: '验证码验证失败',
  VERIFY_EXPIRED: '验证已过期，请重新验证手机号',
  DELETE_ACCOUNT_FAILED: '账户注销失败，请稍后重试',
  DELETE_ACCOUNT_SUCCESS: '账户已成功注销，感谢您的使用',
  PHONE_CODE_REQUIRED: '请输入手机号和验证码',
  PHONE_PASSWORD_REQUIRED: '请输入手机号和密码',
  PHONE_REQUIRED: '请输入手机号',
  PHONE_INVALID: '请输入正确的手机号',
  VERIFY_CODE_SENT: '验证码已发送',
  VERIFY_CODE_SEND_FAILED: '发送失败',
} as const;

export const AUTH_SUCCESS_MESSAGES = { REGISTER: AUTH_MESSAGES.REGISTER_SUCCESS } as const;

/** What a screen shows when a failure carries no message of its own. */
export const DEFAULT_ERROR_MESSAGES = {
  LOGIN: AUTH_MESSAGES.LOGIN_FAILED,
  REGISTER: AUTH_MESSAGES.REGISTER_FAILED,
  RESET_PASSWORD: AUTH_MESSAGES.RESET_PASSWORD_FAILED,
  DELETE_ACCOUNT: AUTH_MESSAGES.DELETE_ACCOUNT_FAILED,
  VERIFY_CODE: AUTH_MESSAGES.VERIFY_CODE_FAILED,
} as const;
