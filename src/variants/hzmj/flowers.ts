import { storage } from '../../engine/storage.ts';
import type { Tile } from '../../table/board/Board.ts';
import { drawSeveral, setAsideTiles } from '../../table/board/changes.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { withPerHandFields } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { defineSteps, type Steps, storeInData } from '../../table/client/steps.ts';
import { handleSeveralDraws, showMeld } from '../../table/client/turns.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { ROW_PLACES } from '../../table/tiles/places.ts';
import { withFlowers as messages } from './messages.ts';
import { hzmjData, receivesTips, redDragonTable, redSteps, showTipLater } from './table.ts';

const FLOWERS_CODE = Opt_Enum_MJ.OPT_BUHUA_DUO;

/** Storage key that counts how many times the tip about red dragons was shown, beginning with 0 for the first time. */
const TIP_COUNT_KEY = 'fkhzMJ';
/** The tip no longer appears once the stored count is higher. */
const MAX_TIP_COUNT = 10;
/** `type` in `RED_DRAGON_TIP` for the tip to keep only one red dragon. */
const KEEP_ONE = 1;

export class fkhzmjData extends withPerHandFields({ userHuNum: [] as number[] }, hzmjData) {
  override readonly key = 'fkhzmj';
  /** Flowers need a place of their own: in line with the melds, they would reach the next player's tiles. */
  override readonly rowPlaces = { ...ROW_PLACES, flowers: ROW_PLACES.won };

  override multiplierOf(seat: Seat): number {
    return this.userHuNum[seat] ?? 1;
  }

  /**
   * Tapping a flower sets it aside, whatever else is offered. The server may offer all flowers together or one by one.
   */
  override choose(tile: Tile, options: readonly Option[]) {
    const flowerOption = options.find(
      ({ operCode, paiArr }) => operCode === FLOWERS_CODE && paiArr.some(({ paiVal }) => paiVal === tile.value),
    );
    return flowerOption ?? super.choose(tile, options);
  }
}

const steps: Steps<mjClientBase> = defineSteps(messages, {
  ...redSteps,
  [FLOWERS_CODE]: { change: setAsideTiles(), play: showMeld(FLOWERS_CODE), holdSeconds: 1 },
  RED_DRAGON_TIP: {
    play: (client, { site, type }) => {
      if (type !== KEEP_ONE || !receivesTips(site)) return;
      const tipCount = Number(storage.get(TIP_COUNT_KEY) ?? -1);
      const isStillShown = tipCount <= MAX_TIP_COUNT;
      if (!isStillShown) return;
      showTipLater(client, '胡牌手中最多保留1个红中', () => storage.set(TIP_COUNT_KEY, String(tipCount + 1)));
    },
    holdSeconds: 0,
  },
  WIN_MULTIPLIERS: storeInData<fkhzmjData, MessageOf<typeof messages.WIN_MULTIPLIERS>>(({ hufen }) => ({
    userHuNum: hufen,
  })),
  REPLACEMENT_TILES: { change: drawSeveral, play: handleSeveralDraws, holdSeconds: 2 },
});

/** Red-dragon mahjong with flowers. */
export default redDragonTable({
  messages,
  data: fkhzmjData,
  steps,
  replaces: { uiGameting: 'uiGamefkhzmjting' },
  details: 'uiGamefkhzmjResult',
  tiles: 120,
});
