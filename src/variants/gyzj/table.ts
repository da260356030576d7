import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { hasDeclared, type Tile } from '../../table/board/Board.ts';
import { showPoints } from '../../table/client/end.ts';
import { mahjongSteps, queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { type Badge, mjDataBase, type SeatMarks, withPerHandFields } from '../../table/client/mjDataBase.ts';
import { showWildTiles } from '../../table/client/restore.ts';
import { ruleValue } from '../../table/client/roomOf.ts';
import { defineSteps, extendStep, type Steps } from '../../table/client/steps.ts';
import { beginTurnsWithNotice, handleDiscard } from '../../table/client/turns.ts';
import { raiseSteps, resumeStakeChoice } from '../../table/families/stakes.ts';
import { scheduleNextHand } from '../../table/friends/friendsSteps.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import { mjTools } from '../../table/mjTools.ts';
import { showRuleTip } from '../../table/overlays/showTip.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { defineHandlers, type MessageOf } from '../../table/protocol/TableMessages.ts';
import { winsStep } from '../../table/shows/showWins.ts';
import { ownChanges as changes, chickensIn, markChickens } from './changes.ts';
import {
  BLACK,
  CHARGED,
  CHICKEN,
  type ChickenCounts,
  CLAIMED,
  countChicken,
  HEN_RUN_SECONDS,
  loseChicken,
  noChickens,
  PLAIN,
} from './chickens.ts';
import { messages } from './messages.ts';
import { RULE } from './rule.ts';

const RAISE_TEXTS = ['不卖', '卖一', '卖二', '卖三', '卖四'];
/** Labels for the chickens that a player has discarded. */
const CHICKEN_TEXTS: Record<keyof ChickenCounts, string> = {
  charged: '冲锋鸡',
  claimed: '责任鸡',
  blackCharged: '乌骨冲锋鸡',
  blackClaimed: '乌骨责任鸡',
};
const TIP_TEXTS = ['', '平胡番型，吃胡需要通行证', '如未叫嘴，亮出的鸡会反赔哦'];
const RISKY_TIP = 2;
/** How long friends see the parts of their scores, in seconds. */
const SCORES_DURATION = 30;
/** Maximum duration of the chicken count, in seconds. */
const MAX_COUNT_TIME = 11;
/** Seat in `FIRST_CHICKEN` that hides all labels about chickens. */
const NO_SEAT = -1;

/** Flag of tiles that match the one turned up. */
const TURNED_FLAG = 2;

/** The server sends points in hundredths. */
const UNITS_PER_POINT = 100;

const perHandFields = {
  chickens: [0, 1, 2, 3].map(noChickens),
  /** Whether the labels about chickens are hidden until the next chicken is announced. */
  hidesChickens: false,
  /** Points by seat and part of the score. */
  brought: [] as (readonly number[])[],
  /** Tile values that are highlighted wherever they are, once the chickens are counted. */
  counted: [] as number[],
};

export class gyzjData extends withPerHandFields(perHandFields, mjDataBase) {
  override hava_dachulztip = false;
  override bigHuType = new Set(['大对子', '清一色', '七小对', '单吊', '龙七对']);
  override partNames = ['胡分', '豆分', '鸡分', '连庄分', '估卖分'];

  override markOf(tile: Tile, isOwn = false) {
    return tile.flag === CHICKEN || tile.flag === TURNED_FLAG ? 'ji' : super.markOf(tile, isOwn);
  }

  override isLit(tile: Tile, isOwn: boolean): boolean {
    return this.counted.includes(tile.value) || super.isLit(tile, isOwn);
  }

  /**
   * A player who has declared can only discard the tiles offered, usually just the drawn one. If several tiles are
   * equal, only one of them can be tapped.
   */
  override isBarred(tile: Tile): boolean {
    const { mySite } = globalData;
    if (!this.locked(mySite)) return super.isBarred(tile);
    const { drawn, hand } = this.board.seats[mySite]!;
    const first = [...drawn, ...hand].find(({ value }) => value === tile.value);
    return tile !== first || !tableClient(mjClientBase).offer.discards.includes(tile.value);
  }

  override seatMarks(seat: Seat): SeatMarks {
    const raise = RAISE_TEXTS[this.raises[seat] ?? -1];
    const tiles = this.board.seats[seat];
    const firstChickens: Partial<ChickenCounts> = (!this.hidesChickens && this.chickens[seat]) || {};
    const shown = Object.entries(firstChickens).filter(([, count]) => count > 0);
    const badges: Badge[] = shown.map(([kind]) => ({
      words: CHICKEN_TEXTS[kind as keyof ChickenCounts],
      color: 'red',
    }));
    if (tiles && hasDeclared(tiles)) badges.unshift({ words: '报听', color: 'gold' });
    if (raise) badges.unshift({ words: raise, color: 'jade' });
    return { badges };
  }

  /**
   * Lists the parts of a score. The winner of a hand may lose points for chickens, so the sum alone would be puzzling.
   */
  partWords(seat: Seat): string {
    const parts = this.partNames.flatMap((name, part) => {
      const points = this.brought[seat]?.[part];
      return points ? `${name}${points > 0 ? '+' : ''}${points}` : [];
    });
    return parts.join(' ');
  }

  override resultWords(seat: Seat): string {
    const [kinds = ''] = (super.resultWords(seat) ?? '').split(':');
    return [kinds, this.partWords(seat)].filter(Boolean).join(' ');
  }
}

const dataOf = ({ data }: mjClientBase) => data as gyzjData;

const RAISE_WINDOW = 'uigyzjjiapiao';

function restore(client: mjClientBase, { playerData, isPiao }: MessageOf<typeof messages.Reconect_SELF>): void {
  const data = dataOf(client);
  // Raises are only shown once all players have chosen. Not every room has them.
  const areRevealed = !isPiao && playerData.every(({ piaofinish }) => piaofinish);
  data.raises = areRevealed ? playerData.map(({ piao }) => piao) : [];
  data.chickens = playerData.map(({ jiVal: [charged = 0, blackCharged = 0, claimed = 0, blackClaimed = 0] }) => {
    return { charged, claimed, blackCharged, blackClaimed };
  });
  const pending = playerData.map(({ piaofinish }) => !piaofinish);
  if (isPiao) resumeStakeChoice(client, RAISE_WINDOW, pending);
}

function showChicken(client: mjClientBase, message: MessageOf<typeof messages.FIRST_CHICKEN>): void {
  const data = dataOf(client);
  data.hidesChickens = message.pSite === NO_SEAT;
  const shown = data.chickens[message.pSite];
  if (!shown) return;
  countChicken(shown, message);
  if (message.jipaiFlg !== CHARGED && message.jipaiFlg !== CLAIMED) return;
  const henForm = hub.uiManager.getUiFrmPromise('uigamejieff');
  void henForm.then((form) => form?.run(message.jipaiFlg === CLAIMED, !!message.isWugu));
}

const sum = (points: readonly number[]) => points.reduce((total, amount) => total + amount, 0);

const scorePartsOf = ({
  hufen,
  douArr,
  jifenArr,
  lianzhuang,
  gumai,
}: MessageOf<typeof messages.OPT_RESULT>['playerArr'][number]) => [
  hufen,
  sum(douArr),
  sum(jifenArr),
  ruleValue(RULE.row) === 1 ? lianzhuang : 0,
  ruleValue(RULE.raises) === 1 ? gumai : 0,
];

/** Shows friends the parts of their scores right after the hand. */
function showScoreParts(client: mjClientBase, { playerArr }: MessageOf<typeof messages.OPT_RESULT>): void {
  const scoreArr = playerArr.map(({ pSite, jifen, changeFen, strContent }) => ({
    pSite,
    fen: jifen,
    change: changeFen,
    txt: strContent.split(':')[0]!,
  }));
  const fendArr = playerArr.map((player) => ({ fennumber: 5, fendArr: scorePartsOf(player) }));
  const count = playerArr.length;
  showPoints(client, { playerNum: count, scoreArr, showtime: SCORES_DURATION, playerNum2: count, fendArr });
}

/** Handles `CHICKEN_RESULT`: turns up a tile in rooms that do so, then highlights and counts the chickens. */
async function countChickens(
  client: mjClientBase,
  message: MessageOf<typeof messages.CHICKEN_RESULT>,
  isCurrent = () => true,
): Promise<void> {
  const { cSite, iswugu, jipaiArr, playerArr } = message;
  const isAmongFriends = globalData.isAmongFriends();
  // The server has already ended the hand, so the button for the next one must wait until the chickens are counted.
  if (isAmongFriends) scheduleNextHand(client, MAX_COUNT_TIME);
  dataOf(client).brought = playerArr.map((player) => scorePartsOf(player).map((points) => points / UNITS_PER_POINT));
  const loserChickens = dataOf(client).chickens[cSite];
  if (loserChickens) loseChicken(loserChickens, !!iswugu);
  // With other values of `flip`, the chickens are counted without turning up a tile.
  const [turnedTile, chickenTile] = ruleValue(RULE.flip) <= 1 ? jipaiArr : [];
  if (turnedTile && chickenTile) {
    const tip = await hub.uiManager.getUiFrmPromise('uigameFanjitip_gyzj');
    tip?.show();
    await tip?.showLaizi({ paiVal: chickenTile.paiVal, piziVal: [turnedTile.paiVal] });
  }
  const count = await hub.uiManager.getUiFrmPromise('uigamefanji');
  if (!isCurrent()) return;
  dataOf(client).counted = [PLAIN, BLACK, ...chickensIn(message)];
  if (isAmongFriends) dataOf(client).hidesChickens = true;
  client.align();
  await count?.fill(message);
  if (!isAmongFriends) return;
  showScoreParts(client, message);
  scheduleNextHand(client);
}

const steps: Steps<mjClientBase> = defineSteps(messages, {
  OPT_ZHUANGCHU_PAI: { play: beginTurnsWithNotice, holdSeconds: 0 },
  ...raiseSteps(RAISE_WINDOW),
  OPT_BAOTING: {
    change: changes[messages.OPT_BAOTING],
    play: (client, message) => {
      void hub.uiManager
        .get_loaded_ui('UiGameMain')
        ?.show_oper(mjTools.site_2_index(message.pSite), Opt_Enum_MJ.OPT_BAOTING);
      // The declaration is only shown as a sign; the voice names the discarded tile.
      if (message.paiArr.length) return handleDiscard(client, message);
    },
    holdSeconds: 2,
    isOptimistic: true,
  },
  Reconect_SELF: { change: changes[messages.Reconect_SELF], play: restore, holdSeconds: 0 },
  WIN_EFFECTS: { ackId: messages.WIN_EFFECTS },
  CHICKEN_RESULT: {
    change: (board, message) => markChickens(board, message, ruleValue(RULE.flip) === 0),
    play: countChickens,
    holdSeconds: MAX_COUNT_TIME,
    ackId: messages.CHICKEN_RESULT,
  },
  WILD_TILES: {
    change: (board, { LaiZiInfo }) => {
      board.wild = LaiZiInfo.map(({ PaiVal }) => PaiVal);
    },
    play: showWildTiles,
    holdSeconds: 0,
  },
  FIRST_CHICKEN: { play: showChicken, holdSeconds: 0 },
  RULE_TIP: {
    play: ({ gameDesk }, { pSite, type }) => {
      const tip = TIP_TEXTS[type];
      if (!tip || pSite !== globalData.mySite) return;
      const show = () => showRuleTip(0, tip);
      // Waits until the running hen and its lettering have disappeared, because they would cover the tip.
      gameDesk.scheduleOnce(show, type === RISKY_TIP ? HEN_RUN_SECONDS : 0);
    },
    holdSeconds: 0,
  },
  WIN_ANIMATION: winsStep,
  OPT_RESULT: {
    play: (client, message) => {
      // Outside friend rooms, this message contains coins instead of points.
      if (globalData.isAmongFriends()) showScoreParts(client, message);
    },
    holdSeconds: 0,
  },
  coinsPaid: extendStep(mahjongSteps[Hall.coinsPaid.id], () => hub.uiManager.HideFrm('uigamefanji')),
});

export default mahjongTable({
  messages,
  data: gyzjData,
  steps,
  arrivals: defineHandlers(messages, {
    ...queuedScoreHandlers,
    CONFIRMATION_REQUEST: (client: mjClientBase) => client.acknowledge(messages.CONFIRMATION_REQUEST),
  }),
  calls: {
    [Opt_Enum_MJ.OPT_MGANG]: { sign: 'diandou', isInMiddle: true, isKong: true },
    [Opt_Enum_MJ.OPT_AGANG]: { sign: 'mendou', isInMiddle: true, isKong: true },
    [Opt_Enum_MJ.OPT_BGANG]: { sign: 'zhuanwandou', isInMiddle: true, isKong: true },
  },
  replaces: {
    UiGameMain: 'UiGameMainGyzj',
    UiGameOper: 'uigamegyzjoper',
    uiGameting: 'uiGametinggyzj',
    uigameOperTips: 'uigameOperTips_gyzj',
    uigamescore: 'uigamescoregymj',
  },
  details: 'uigameresultgyzj',
});
