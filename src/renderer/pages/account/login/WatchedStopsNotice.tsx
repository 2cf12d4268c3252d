/** The trading session of whoever was signed in last goes on here, and ends when somebody else comes in. */
export const WatchedStopsNotice = ({ count }: { count: number }) => (
  <p role="status" className="mb-2.5 text-xs font-medium text-warning">
    {count} 个条件单仍在监控；换用其他账号登录后将停止监控，到价也不会触发。
  </p>
);
