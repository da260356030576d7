import { flowArrivalHandlers } from '../../table/flow/flowSteps.ts';
import { type MahjongOptions, mahjongTable } from '../../table/mahjong.ts';
import { JACKPOT_BESIDE_PLAYER } from '../../table/table.ts';
import { CODE } from './codes.ts';
import { moveReaders } from './recorded.ts';
import { TREASURE_WORD } from './voice.ts';

const COMMON_REPLACEMENTS = {
  UiGameOper: 'uiGame12xzOper',
  uiGameting: 'uigame12xzting',
  uigamegoldscore: 'uigame12xzHuType',
  uigamehzxlHuType: 'uigame12xzHuType',
} as const;

/** Creates a table with everything that the three tables of this family have in common. */
export const zodiac = ({ replaces, arrivals, ...options }: MahjongOptions) =>
  mahjongTable({
    replaces: { ...COMMON_REPLACEMENTS, ...replaces },
    arrivals: { ...flowArrivalHandlers, ...arrivals },
    sideWindows: ['uigamehzxlBtns', 'uigame12xzBtns'],
    details: 'uigamehzxlLiuShui',
    detailsName: '流水',
    // Multipliers and anger need two lines below a player's panel.
    jackpotAt: JACKPOT_BESIDE_PLAYER,
    replay: 'blood',
    moveReaders,
    calls: {
      // There are too many flowers to announce each of them aloud.
      [CODE.FLOWER]: { voice: 0 },
      // Needs no sign, because the number next to the player already shows how much the treasure (a special tile)
      // multiplies a win.
      [CODE.TREASURE]: { sign: '', voice: TREASURE_WORD, isAside: true },
    },
    ...options,
  });
