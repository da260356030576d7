import { type MahjongOptions, mahjong } from '../../table/mahjong.ts';

const REPLACES = {
  UiGameOper: 'uiGame12xzOper',
  uiGameting: 'uigame12xzting',
  uigamegoldscore: 'uigame12xzHuType',
  uigamehzxlHuType: 'uigame12xzHuType',
};

/** What the three tables have in common. */
export const zodiac = ({ replaces, ...options }: MahjongOptions) =>
  mahjong({
    replaces: { ...REPLACES, ...replaces },
    beside: ['uigamehzxlBtns', 'uigame12xzBtns'],
    details: 'uigamehzxlLiuShui',
    replay: 'blood',
    ...options,
  });
