import type { XAxisSettings } from '../axis/x-axis';
import type { LayoutFlags } from '../contract';
import { RELAYOUT_ALL } from '../layout/relayout';
import type { XAxisPane } from '../pane/x-axis-pane';
import type { StoreImp } from '../store/store';

type SettingControlsNeeds = {
  store: StoreImp;
  xAxisPane: XAxisPane;
  layout: (flags: LayoutFlags) => void;
};

/** How a chart looks, writes and takes keys. */
export function createSettingControls({ store, xAxisPane, layout }: SettingControlsNeeds) {
  const shown =
    <Value>(set: (value: Value) => void) =>
    (value: Value): void => {
      set(value);
      layout(RELAYOUT_ALL);
    };

  return {
    setStyles: shown(store.setStyles),
    setFormatter: shown(store.setFormatter),
    getFormatter: store.getFormatter,
    setLocale: shown(store.setLocale),
    getLocale: store.getLocale,
    setTimezone: shown(store.setTimezone),
    getTimezone: store.getTimezone,
    setThousandsSeparator: shown(store.setThousandsSeparator),
    getThousandsSeparator: store.getThousandsSeparator,
    setDecimalFold: shown(store.setDecimalFold),
    getDecimalFold: store.getDecimalFold,
    overrideXAxis(settings: XAxisSettings): void {
      xAxisPane.overrideXAxis(settings);
      layout({ ...RELAYOUT_ALL, measureWidth: undefined });
    },

    /** Takes effect with what is made or set next. */
    setLayoutOptions: store.setLayoutOptions,
    getLayoutOptions: store.getLayoutOptions,
    setHotkey: store.setHotkey,
    getHotKey: store.getHotKey,
    getHotkey: store.getHotKey,
  };
}
