import { flowArrivals } from '../../table/flow/flowSteps.ts';
import { type MahjongOptions, mahjong } from '../../table/mahjong.ts';
import { CODE } from './codes.ts';
import { TREASURE_WORD } from './voice.ts';

const REPLACES = {
  UiGameOper: 'uiGame12xzOper',
  uiGameting: 'uigame12xzting',
  uigamegoldscore: 'uigame12xzHuType',
  uigamehzxlHuType: 'uigame12xzHuType',
};

/** What the three tables have in common. */
export const zodiac = ({ replaces, arrivals, ...options }: MahjongOptions) =>
  mahjong({
    replaces: { ...REPLACES, ...replaces },
    arrivals: { ...flowArrivals, ...arrivals },
    beside: ['uigamehzxlBtns', 'uigame12xzBtns'],
    details: 'uigamehzxlLiuShui',
    detailsName: '流水',
    replay: 'blood',
    calls: {
      // There are too many of them to speak of each.
      [CODE.FLOWER]: { voice: 0 },
      // The number beside its player tells what it is good for.
      [CODE.TREASURE]: { sign: '', voice: TREASURE_WORD, isAside: true },
    },
    ...options,
  });
