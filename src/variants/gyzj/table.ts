import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { sum } from '../../core/tools/sum.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { hasDeclared, type Tile } from '../../table/board/Board.ts';
import { showPoints } from '../../table/client/end.ts';
import { mahjongSteps, queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { type Badge, mjDataBase, type SeatMarks, withPerHandFields } from '../../table/client/mjDataBase.ts';
import { showWildTiles } from '../../table/client/restore.ts';
import { currentOptions } from '../../table/client/roomOf.ts';
import { defineSteps, extendStep, type Steps } from '../../table/client/steps.ts';
import { beginTurnsWithNotice, handleDiscard } from '../../table/client/turns.ts';
import { raiseSteps, resumeStakeChoice } from '../../table/families/stakes.ts';
import { scheduleNextHand } from '../../table/friends/friendsSteps.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import { mjTools } from '../../table/mjTools.ts';
import { showRuleTip } from '../../table/overlays/showTip.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { common } from '../../table/protocol/common.ts';
import { parseResultWords } from '../../table/protocol/resultWords.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { defineHandlers, type MessageOf } from '../../table/protocol/TableMessages.ts';
import { winsStep } from '../../table/shows/showWins.ts';
import { JACKPOT_BESIDE_PLAYER } from '../../table/table.ts';
import type { MarkName } from '../../table/tiles/looks.ts';
import { openForm } from '../../ui/forms/showForm.ts';
import { ownChanges as changes, chickensIn, markChickens } from './changes.ts';
import {
  BLACK,
  CHARGED,
  CHICKEN,
  CLAIMED,
  countChicken,
  HEN_RUN_SECONDS,
  noChickens,
  PLAIN,
  subtractCharged,
} from './chickens.ts';
import { messages } from './messages.ts';

const RAISE_TEXTS = ['不卖', '卖一', '卖二', '卖三', '卖四'];
/** Labels for the chickens (bonus tiles) that a player has discarded, in the order in which they are shown. */
const CHICKEN_LABELS = [
  { kind: 'charged', words: '冲锋鸡' },
  { kind: 'claimed', words: '责任鸡' },
  { kind: 'blackCharged', words: '乌骨冲锋鸡' },
  { kind: 'blackClaimed', words: '乌骨责任鸡' },
] as const;
/** Texts for the types of `RULE_TIP`. */
const TIP_TEXTS = ['', '平胡番型，吃胡需要通行证', '如未叫嘴，亮出的鸡会反赔哦'];
/** Type of the tip after discarding a chicken (bonus tile) without a ready hand. */
const RISKY_TIP = 2;
/** How long the parts of the scores are shown in friend rooms, in seconds. */
const SCORES_DURATION = 30;
/** Maximum time for showing all chickens (bonus tiles) at the end of a hand, in seconds. */
const MAX_COUNT_TIME = 11;
/** Seat in `FIRST_CHICKEN` that hides all labels about chickens (bonus tiles). */
const NO_SEAT = -1;

/** Flag of tiles that match the one turned up. */
const TURNED_FLAG = 2;

/** The server sends points in hundredths. */
const UNITS_PER_POINT = 100;

const perHandFields = {
  chickens: [0, 1, 2, 3].map(noChickens),
  /** Whether the labels about chickens (bonus tiles) are hidden until the next chicken is announced. */
  hidesChickens: false,
  /** Tile values that are highlighted wherever they are, once the chickens (bonus tiles) are counted. */
  countedChickens: [] as number[],
};

export class gyzjData extends withPerHandFields(perHandFields, mjDataBase) {
  override hava_dachulztip = false;
  override bigHuType = new Set(['大对子', '清一色', '七小对', '单吊', '龙七对']);
  override partNames = ['胡分', '豆分', '鸡分', '连庄分', '估卖分'];
  /**
   * The points of each seat for each of `partNames`. Kept after a reconnect, because the settlement, which lists them,
   * may still follow.
   */
  scoreParts: readonly (readonly number[])[] = [];

  override markOf(tile: Tile, isOwn = false): MarkName | null {
    const chickenMark = this.worthMarkOf(tile);
    return chickenMark ? (this.adviceMarkOf(tile, isOwn) ?? chickenMark) : super.markOf(tile, isOwn);
  }

  /** Marks chickens (bonus tiles). The mark stays visible next to advice about the same tile. */
  override worthMarkOf({ flag }: Tile): MarkName | null {
    return flag === CHICKEN || flag === TURNED_FLAG ? 'ji' : null;
  }

  override isLit(tile: Tile, isOwn: boolean): boolean {
    return this.countedChickens.includes(tile.value) || super.isLit(tile, isOwn);
  }

  /** The chickens (bonus tiles) are counted first, while all hands lie open. */
  override get paysAfterReveal(): boolean {
    return true;
  }

  /**
   * A player who has declared a ready hand can only discard the tiles offered, usually just the drawn one. If several
   * tiles are equal, only one of them can be tapped.
   */
  override isBarred(tile: Tile): boolean {
    const { mySite } = globalData;
    if (!this.isHandFixed(mySite)) return super.isBarred(tile);

    // The drawn tile comes first, so it is preferred to equal tiles in the hand.
    const { drawn, hand } = this.board.seats[mySite]!;
    const firstEqualTile = [...drawn, ...hand].find(({ value }) => value === tile.value);
    const isDuplicate = tile !== firstEqualTile;
    if (isDuplicate) return true;

    const isOffered = tableClient(mjClientBase).offer.discards.includes(tile.value);
    return !isOffered;
  }

  override seatMarks(seat: Seat): SeatMarks {
    const badges: Badge[] = [];

    const raiseText = RAISE_TEXTS[this.raises[seat] ?? -1];
    if (raiseText) badges.push({ words: raiseText, color: 'jade' });

    const tiles = this.board.seats[seat];
    const hasDeclaredHand = !!tiles && hasDeclared(tiles);
    if (hasDeclaredHand) badges.push({ words: '报听', color: 'gold' });

    const chickens = this.chickens[seat];
    if (chickens && !this.hidesChickens) {
      for (const { kind, words } of CHICKEN_LABELS) {
        if (chickens[kind] > 0) badges.push({ words, color: 'red' });
      }
    }

    return { badges };
  }

  /**
   * Lists the parts of a score. The winner of a hand may lose points for chickens (bonus tiles), so the sum alone would
   * be puzzling.
   */
  scorePartTexts(seat: Seat): string[] {
    const texts: string[] = [];
    for (const [index, name] of this.partNames.entries()) {
      const points = this.scoreParts[seat]?.[index];
      if (!points) continue;

      const sign = points > 0 ? '+' : '';
      texts.push(`${name}${sign}${points}`);
    }

    return texts;
  }

  /** Lists the parts of the score instead of everything that the server's text says about it. */
  override resultWords(seat: Seat) {
    const { patterns, details } = super.resultWords(seat);
    // The first detail is the value of the win. For other players, it says, for example, that they weren't ready.
    const [otherText = ''] = details;
    const hasWon = this.sentWords(seat).patterns.length > 0;
    return { patterns: hasWon ? patterns : [...patterns, otherText], details: this.scorePartTexts(seat) };
  }
}

const dataOf = ({ data }: mjClientBase) => data as gyzjData;

const RAISE_WINDOW = 'uigyzjjiapiao';

/** Restores what each player has chosen and discarded. If the players are still choosing a raise, continues that. */
function restore(client: mjClientBase, message: MessageOf<typeof messages.Reconect_SELF>): void {
  const { playerData, isPiao: areChoosingRaises } = message;
  const data = dataOf(client);

  // The restored table offers the next hand at once, but the chickens (bonus tiles) may not have been counted yet.
  if (data.isOver && globalData.isAmongFriends()) scheduleNextHand(client, MAX_COUNT_TIME);

  data.chickens = playerData.map(({ jiVal: chickenCounts }) => {
    const [charged = 0, blackCharged = 0, claimed = 0, blackClaimed = 0] = chickenCounts;
    return { charged, claimed, blackCharged, blackClaimed };
  });

  if (areChoosingRaises) {
    // Raises are only shown once all players have chosen.
    data.raises = [];
    const mustChoose = playerData.map(({ piaofinish: hasChosen }) => !hasChosen);
    resumeStakeChoice(client, RAISE_WINDOW, mustChoose);
    return;
  }

  // In rooms without raises, nobody has chosen one.
  const haveAllChosen = playerData.every(({ piaofinish: hasChosen }) => hasChosen);
  data.raises = haveAllChosen ? playerData.map(({ piao: raise }) => raise) : [];
}

/**
 * Counts the first discarded chicken (bonus tile) of each kind, and updates the count if another player claims that
 * tile. Each time, a hen runs across the table.
 */
function announceFirstChicken(
  client: mjClientBase,
  { pSite, jipaiFlg, isWugu }: MessageOf<typeof messages.FIRST_CHICKEN>,
): void {
  const data = dataOf(client);
  // Without a seat, the message only hides the labels about chickens.
  data.hidesChickens = pSite === NO_SEAT;

  const counts = data.chickens[pSite];
  if (!counts) return;

  countChicken(counts, { jipaiFlg, isWugu });

  const isClaimed = jipaiFlg === CLAIMED;
  const isDiscarded = jipaiFlg === CHARGED;
  if (!isClaimed && !isDiscarded) return;

  const henForm = hub.uiManager.getUiFrmPromise('uigamejieff');
  void henForm.then((form) => form?.run({ isClaimed, isBlack: !!isWugu }));
}

const extraChickens = () => currentOptions(4133).extraChickens ?? 0;

/** Returns a player's points for each of `partNames`, in hundredths. */
function scorePartsOf(player: MessageOf<typeof messages.OPT_RESULT>['playerArr'][number]): number[] {
  const { hufen, douArr, jifenArr, lianzhuang, gumai } = player;
  const { listsConsecutiveWins, listsRaises } = currentOptions(4133);
  return [hufen, sum(douArr), sum(jifenArr), listsConsecutiveWins ? lianzhuang : 0, listsRaises ? gumai : 0];
}

/**
 * Shows which parts each player's score consists of. Only used in friend rooms. This game sends the scores in its own
 * format, so they are converted to that of the other games.
 */
function showScoreParts(client: mjClientBase, { playerArr }: MessageOf<typeof messages.OPT_RESULT>): void {
  const playerCount = playerArr.length;

  const scoreArr = playerArr.map(({ pSite, jifen: total, changeFen: change, strContent }) => {
    return { pSite, fen: total, change, txt: parseResultWords(strContent).patterns.join(' ') };
  });

  const fendArr = playerArr.map((player) => {
    const parts = scorePartsOf(player);
    return { fennumber: parts.length, fendArr: parts };
  });

  showPoints(client, { playerNum: playerCount, scoreArr, showtime: SCORES_DURATION, playerNum2: playerCount, fendArr });
}

/** Shows the tile that was turned up at the end of the hand, and the chicken (bonus tile) that follows from it. */
async function showTurnedTile(turnedTile: number, chicken: number): Promise<void> {
  const panel = await openForm('uigameFanjitip_gyzj');
  await panel?.showLaizi({ paiVal: chicken, piziVal: [turnedTile] });
}

/** Stores the parts of the scores, and which chickens (bonus tiles) no longer count. */
function storeChickenResult(data: gyzjData, message: MessageOf<typeof messages.CHICKEN_RESULT>): void {
  const { playerArr, cSite: losingSeat, iswugu: isBlack } = message;
  data.scoreParts = playerArr.map((player) => scorePartsOf(player).map((points) => points / UNITS_PER_POINT));

  // One player's first discarded chicken may no longer count. If there is no such player, the seat isn't valid.
  const loserChickens = data.chickens[losingSeat];
  if (loserChickens) subtractCharged(loserChickens, !!isBlack);
}

/**
 * Shows the tile that was turned up at the end of the hand, if the room's rules include one. Then highlights the
 * chickens (bonus tiles) and lists those of each player.
 */
async function showChickenResult(
  client: mjClientBase,
  message: MessageOf<typeof messages.CHICKEN_RESULT>,
  isCurrent = () => true,
): Promise<void> {
  const data = dataOf(client);
  const isAmongFriends = globalData.isAmongFriends();
  // Replays show the scores themselves, and no other hand follows.
  const isNextHandExpected = isAmongFriends && !globalData.IsReplaying;
  // The server has already ended the hand, so the button for the next one must wait until the chickens (bonus tiles)
  // are counted.
  if (isNextHandExpected) scheduleNextHand(client, MAX_COUNT_TIME);

  storeChickenResult(data, message);

  // Show the tile that was turned up.
  const turnsTileUp = extraChickens() <= 1;
  const [turnedTile, chickenTile] = message.jipaiArr;
  if (turnsTileUp && turnedTile && chickenTile) await showTurnedTile(turnedTile.paiVal, chickenTile.paiVal);

  const chickenCount = await hub.uiManager.getUiFrmPromise('uigamefanji');
  if (!isCurrent()) return;

  // Highlight the chickens on the table, and list them for each player.
  data.countedChickens = [PLAIN, BLACK, ...chickensIn(message)];
  if (isAmongFriends) data.hidesChickens = true;
  client.align();
  // After a late reconnect, the settlement may already be open, and the list would cover it.
  const isSettlementOpen = hub.uiManager.getUIVisible('uiGamediss');
  if (!isSettlementOpen) await chickenCount?.fill(message);

  if (isNextHandExpected) {
    showScoreParts(client, message);
    scheduleNextHand(client);
  }
}

/** Announces a declared ready hand, which may come with a discard. */
function showDeclaration(
  client: mjClientBase,
  message: MessageOf<typeof messages.OPT_BAOTING>,
): Promise<void> | undefined {
  const view = mjTools.site_2_index(message.pSite);
  void hub.uiManager.get_loaded_ui('UiGameMain')?.show_oper(view, Opt_Enum_MJ.OPT_BAOTING);

  // The declaration is only shown as a sign; the voice names the discarded tile.
  const hasDiscard = message.paiArr.length > 0;
  return hasDiscard ? handleDiscard(client, message) : undefined;
}

function showPlayerTip({ gameDesk }: mjClientBase, { pSite, type }: MessageOf<typeof messages.RULE_TIP>): void {
  const tip = TIP_TEXTS[type];
  if (!tip || pSite !== globalData.mySite) return;

  // Waits until the hen has crossed the table, because its picture and lettering would cover the tip.
  const delay = type === RISKY_TIP ? HEN_RUN_SECONDS : 0;
  gameDesk.scheduleOnce(() => showRuleTip(0, tip), delay);
}

const steps: Steps<mjClientBase> = defineSteps(messages, {
  OPT_INIT: extendStep(mahjongSteps[messages.OPT_INIT], (client: mjClientBase) => {
    dataOf(client).scoreParts = [];
  }),
  OPT_ZHUANGCHU_PAI: { play: beginTurnsWithNotice, holdSeconds: 0 },
  ...raiseSteps(RAISE_WINDOW),
  OPT_BAOTING: {
    change: changes[messages.OPT_BAOTING],
    play: showDeclaration,
    holdSeconds: 2,
    isOptimistic: true,
  },
  Reconect_SELF: { change: changes[messages.Reconect_SELF], play: restore, holdSeconds: 0 },
  WIN_EFFECTS: { ackId: messages.WIN_EFFECTS },
  CHICKEN_RESULT: {
    change: (board, message) => markChickens(board, message, { countsDiscards: extraChickens() === 0 }),
    play: showChickenResult,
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
  FIRST_CHICKEN: { play: announceFirstChicken, holdSeconds: 0 },
  RULE_TIP: { play: showPlayerTip, holdSeconds: 0 },
  WIN_ANIMATION: winsStep,
  // In friend rooms, the end of a hand offers the next one. Here, players first see the chickens (bonus tiles) counted.
  Opt_END: extendStep(mahjongSteps[common.Opt_END], (client: mjClientBase) => {
    if (globalData.isAmongFriends()) scheduleNextHand(client, MAX_COUNT_TIME);
  }),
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
  // Chickens (bonus tiles) may need two lines below a player's panel.
  jackpotAt: JACKPOT_BESIDE_PLAYER,
  tiles: 108,
});
