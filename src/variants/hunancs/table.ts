import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Tile } from '../../table/board/Board.ts';
import { mahjongSteps, queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase, type SeatMarks } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { showWildTiles } from '../../table/client/restore.ts';
import { defineSteps, extendStep, type Steps } from '../../table/client/steps.ts';
import { beginTurnsWithNotice, showMeld } from '../../table/client/turns.ts';
import { raiseSteps, resumeStakeChoice } from '../../table/families/stakes.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import { Opt_Enum_MJ, ReadyState } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { winsStep } from '../../table/shows/showWins.ts';
import { ROW_PLACES } from '../../table/tiles/places.ts';
import { hideWindows } from '../../ui/forms/hideWindows.ts';
import { ownChanges as changes } from './changes.ts';
import { messages } from './messages.ts';
import { askForLastTile, askForOpeningWin, endQuestions, swapSeats } from './questions.ts';
import {
  announcePatterns,
  closeOpenedTiles,
  explainNoWin,
  hideHand,
  OPENED_TILE_WINDOWS,
  restore,
  showBirds,
  showOpenedTiles,
  showOpeningWin,
  showPayments,
  showScoreParts,
} from './shows.ts';

export class hunancsData extends mjDataBase {
  override dachulztipstr = '是否确定打出赖子？';
  override gameConfig = { JianziHu: '见字胡', Tingcount: 27 };
  override bigHuType = new Set(['碰碰胡', '清一色', '将将胡', '全求人', '七对', '豪华七对', '双豪华七对']);
  override partNames = ['胡分', '漂分', '鸟分'];
  /** The tiles that were turned up together with the winning one lie in front of the winner's hand. */
  override readonly rowPlaces = { ...ROW_PLACES, beside: { tilesPerLine: 3, linesPerLayer: 1, x: -0.62, z: -1.12 } };

  /**
   * `OPT_TING` declares a ready hand in other games but means a kong here, so it is left out: tapping a tile only
   * discards it.
   */
  override choose(tile: Tile, options: readonly Option[]) {
    return super.choose(
      tile,
      options.filter(({ operCode }) => operCode !== Opt_Enum_MJ.OPT_TING),
    );
  }

  override seatMarks(seat: Seat): SeatMarks {
    const raise = this.raises[seat] ?? 0;
    return raise > 0 ? { badges: [{ words: `漂${raise}`, color: 'jade' }] } : {};
  }
}

const RAISE_WINDOW = 'uihunancsjiapiao';
/**
 * How kongs are announced: ordinary ones, and those after which tiles from the wall are turned up. `voice` is the
 * number of a sound clip.
 */
const KONG_CALL = { sign: 'bu' };
const OPENING_KONG_CALL = { sign: 'kaigang', voice: 53 };
const openingStep = (code: number) => ({ change: changes[code], play: showMeld(code), holdSeconds: 2 });

const steps: Steps<mjClientBase> = defineSteps(messages, {
  OPT_ZHUANGCHU_PAI: extendStep({ play: beginTurnsWithNotice, holdSeconds: 0 }, (client) => {
    endQuestions(client);
    hideWindows('uihunancsfirstzhuoniao');
  }),
  // In friend rooms, the birds (bonus tiles) are shown until the player continues.
  OPT_READY: extendStep(
    mahjongSteps[messages.OPT_READY],
    (_client, { pSite, ready }: MessageOf<typeof messages.OPT_READY>) => {
      if (ready === ReadyState.ready && pSite === globalData.mySite) hideWindows('uihunancszhuoniao');
    },
  ),
  SEATS_BY_DICE: { play: swapSeats, holdSeconds: 4, ackId: messages.SEATS_BY_DICE },
  OPT_FAN_LAIZI: {
    change: (board, { laizp }) => {
      board.wild = [laizp];
    },
    play: showWild,
    holdSeconds: 5,
    ackId: messages.OPT_FAN_LAIZI,
  },
  ...raiseSteps(RAISE_WINDOW),
  OPT_MO_PAI: { ...mahjongSteps[messages.OPT_MO_PAI], change: changes[messages.OPT_MO_PAI] },
  OPT_HU: extendStep({ ...mahjongSteps[messages.OPT_HU], change: changes[messages.OPT_HU] }, () =>
    hideWindows(...OPENED_TILE_WINDOWS),
  ),
  OPENING_KONG: openingStep(messages.OPENING_KONG),
  OPENING_ADDED_KONG: openingStep(messages.OPENING_ADDED_KONG),
  OPENING_CONCEALED_KONG: openingStep(messages.OPENING_CONCEALED_KONG),
  Reconect_SELF: {
    change: changes[messages.Reconect_SELF],
    play: (client, { playerData }) => {
      client.data.raises = playerData.map(({ piao }) => piao);
      // `state` is also 0 before the hand begins and, in rooms that don't ask for raises, after the deal.
      const hasBegun = globalData.deskStateType !== DeskState.waiting;
      const isDealt = client.board.seats.some(({ hand }) => hand.length > 0);
      const canChoose = hasBegun && !isDealt;
      const pending = playerData.map(({ state }) => !state && canChoose);
      resumeStakeChoice(client, RAISE_WINDOW, pending);
    },
    holdSeconds: 0,
  },
  BIRDS: { play: showBirds, holdSeconds: 8, ackId: messages.BIRDS },
  EARLY_WIN: { change: changes[messages.EARLY_WIN], play: showOpeningWin, holdSeconds: 12, ackId: messages.EARLY_WIN },
  LAST_TILE_OFFER: { play: askForLastTile, holdSeconds: 0 },
  OPENED_TILES: {
    change: changes[messages.OPENED_TILES],
    play: showOpenedTiles,
    holdSeconds: 8,
    ackId: messages.OPENED_TILES,
  },
  OPENED_TILES_REFUSED: { change: changes[messages.OPENED_TILES_REFUSED], play: closeOpenedTiles, holdSeconds: 0 },
  EARLY_WIN_OFFER: { play: askForOpeningWin, holdSeconds: 0 },
  PATTERN_NAMES: { play: announcePatterns, holdSeconds: 8, ackId: messages.PATTERN_NAMES, ackAfter: 0.5 },
  EARLY_WIN_HIDDEN: { change: changes[messages.EARLY_WIN_HIDDEN], play: hideHand, holdSeconds: 0 },
  NO_WIN_REASON: { play: explainNoWin, holdSeconds: 0 },
  WIN_ANIMATION: winsStep,
  OPT_DAOPAI: extendStep(mahjongSteps[messages.OPT_DAOPAI], (client) => {
    endQuestions(client);
    hideWindows(...OPENED_TILE_WINDOWS);
  }),
  OPT_RECONECT: { play: restore, holdSeconds: 0 },
  OPT_RESULT: { play: showScoreParts, holdSeconds: 0 },
  coinsPaid: { play: showPayments, holdSeconds: 0 },
});

/** Turns up the wild tile. If the hand is already under way, as after a reconnect, the animation is skipped. */
function showWild(client: mjClientBase, message: MessageOf<typeof messages.OPT_FAN_LAIZI>): unknown {
  const isUnderWay = client.board.seats.some(({ discards, melds }) => discards.length + melds.length > 0);
  return isUnderWay ? showWildTiles(client) : mahjongSteps[messages.OPT_FAN_LAIZI]!.play!(client, message);
}

export default mahjongTable({
  messages,
  data: hunancsData,
  steps,
  arrivals: queuedScoreHandlers,
  calls: {
    [Opt_Enum_MJ.OPT_MGANG]: KONG_CALL,
    [Opt_Enum_MJ.OPT_AGANG]: KONG_CALL,
    [Opt_Enum_MJ.OPT_BGANG]: KONG_CALL,
    [messages.OPENING_KONG]: OPENING_KONG_CALL,
    [messages.OPENING_ADDED_KONG]: OPENING_KONG_CALL,
    [messages.OPENING_CONCEALED_KONG]: OPENING_KONG_CALL,
    [Opt_Enum_MJ.LIANG_DAO]: { sign: 'qishouhu' },
  },
  replaces: {
    UiGameMain: 'uihunancsGameMain',
    UiGameUser: 'uiGamehunancsUser',
    UiGameOper: 'uihunancsgameoper',
    uiGameting: 'uiGametinghunancs',
    uigamegoldscore: 'uihunancsgoldscore',
    uigamescore: 'uihunancsscore',
  },
  details: 'uihunancsGameResult',
  tiles: 108,
});
