export interface Scene {
  /** Below the folder of the app's static pictures. */
  picture: string;
  text: string;
}

export interface Film {
  title: string;
  scenes: readonly Scene[];
}

/** By the id that the terminal's table of contents gives to each. */
export const FILMS: Readonly<Record<string, Film>> = {
  'tutorial-5': {
    title: '05-波动率曲面',
    scenes: [
      {
        picture: 'teaching/volatilityCurve.png',
        text: '每个到期月有一条波动率曲线。紫色是今天，灰色虚线是昨天，黄线是标的价格所在的位置。',
      },
    ],
  },
};
