const SHARE = 39;

/** What a place in history means, with figures that anybody can count along. */
export const PositionExample = () => (
  <figure className="grid gap-3 rounded-lg border p-3 text-xs">
    <div className="relative mt-5 h-2 rounded-full bg-linear-to-r from-chart-2 via-card to-chart-5">
      <span className="absolute -inset-y-1 left-1/2 border-l border-dashed border-muted-foreground" />
      <span
        className="absolute -inset-y-1 w-0.5 -translate-x-1/2 rounded-full bg-foreground"
        style={{ left: `${SHARE}%` }}
      />
      <strong className="absolute -top-6 -translate-x-1/2" style={{ left: `${SHARE}%` }}>
        {SHARE}%
      </strong>
    </div>
    <div className="grid grid-cols-3 text-2xs text-muted-foreground">
      <span>0% · 最低端</span>
      <span className="text-center">50% · 中间</span>
      <span className="text-right">100% · 最高端</span>
    </div>
    <dl className="grid grid-cols-2 gap-2">
      <div className="rounded-md bg-muted px-3 py-2">
        <dt className="text-base font-semibold">{SHARE} 个</dt>
        <dd className="text-muted-foreground">历史价差低于 −10</dd>
      </div>
      <div className="rounded-md bg-muted px-3 py-2">
        <dt className="text-base font-semibold">{100 - SHARE} 个</dt>
        <dd className="text-muted-foreground">历史价差高于 −10</dd>
      </div>
    </dl>
    <figcaption className="text-2xs text-muted-foreground">
      假设有 100 个权重相同的同期样本，且没有一个等于 −10：当前价差 −10 的位置就是 {SHARE}
      %。数字仅作说明，不是行情数据。
    </figcaption>
  </figure>
);
