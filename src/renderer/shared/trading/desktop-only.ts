/** Said wherever trading is asked for outside the desktop shell. */
export const CTP_DESKTOP_ONLY_ERROR = 'CTP 交易仅支持在桌面客户端中使用';
