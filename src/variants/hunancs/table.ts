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
import { ownChanges } from './changes.ts';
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

const steps: Steps<mjClientBase> = defineSteps(messages, {
  // ---- before the first turn
  SEATS_BY_DICE: { play: swapSeats, holdSeconds: 4, ackId: messages.SEATS_BY_DICE },
  ...raiseSteps(RAISE_WINDOW),
  OPT_FAN_LAIZI: {
    change: (board, { laizp }) => {
      board.wild = [laizp];
    },
    play: showWild,
    holdSeconds: 5,
    ackId: messages.OPT_FAN_LAIZI,
  },
  EARLY_WIN_OFFER: { play: askForOpeningWin, holdSeconds: 0 },
  EARLY_WIN: { play: showOpeningWin, holdSeconds: 12, ackId: messages.EARLY_WIN },
  EARLY_WIN_HIDDEN: { play: hideHand, holdSeconds: 0 },
  OPT_ZHUANGCHU_PAI: extendStep({ play: beginTurnsWithNotice, holdSeconds: 0 }, (client) => {
    endQuestions(client);
    hideWindows('uihunancsfirstzhuoniao');
  }),

  // ---- kongs after which tiles from the wall are turned up, and the last tile of the wall
  OPENING_KONG: { play: showMeld(messages.OPENING_KONG), holdSeconds: 2 },
  OPENING_ADDED_KONG: { play: showMeld(messages.OPENING_ADDED_KONG), holdSeconds: 2 },
  OPENING_CONCEALED_KONG: { play: showMeld(messages.OPENING_CONCEALED_KONG), holdSeconds: 2 },
  LAST_TILE_OFFER: { play: askForLastTile, holdSeconds: 0 },
  OPENED_TILES: { play: showOpenedTiles, holdSeconds: 8, ackId: messages.OPENED_TILES },
  OPENED_TILES_REFUSED: { play: closeOpenedTiles, holdSeconds: 0 },

  // ---- wins and results
  NO_WIN_REASON: { play: explainNoWin, holdSeconds: 0 },
  OPT_HU: extendStep(mahjongSteps[messages.OPT_HU], () => hideWindows(...OPENED_TILE_WINDOWS)),
  WIN_ANIMATION: winsStep,
  PATTERN_NAMES: { play: announcePatterns, holdSeconds: 8, ackId: messages.PATTERN_NAMES, ackAfter: 0.5 },
  OPT_DAOPAI: extendStep(mahjongSteps[messages.OPT_DAOPAI], (client) => {
    endQuestions(client);
    hideWindows(...OPENED_TILE_WINDOWS);
  }),
  BIRDS: { play: showBirds, holdSeconds: 8, ackId: messages.BIRDS },
  OPT_RESULT: { play: showScoreParts, holdSeconds: 0 },
  coinsPaid: { play: showPayments, holdSeconds: 0 },
  OPT_READY: extendStep(mahjongSteps[messages.OPT_READY], closeBirds),

  // ---- after a reconnect
  OPT_RECONECT: { play: restore, holdSeconds: 0 },
  Reconect_SELF: { play: restoreRaises, holdSeconds: 0 },
});

/** Turns up the wild tile. If the hand is already under way, as after a reconnect, the animation is skipped. */
function showWild(client: mjClientBase, message: MessageOf<typeof messages.OPT_FAN_LAIZI>): unknown {
  const isUnderWay = client.board.seats.some(({ discards, melds }) => discards.length + melds.length > 0);
  return isUnderWay ? showWildTiles(client) : mahjongSteps[messages.OPT_FAN_LAIZI]!.play!(client, message);
}

/** In friend rooms, the birds (bonus tiles) are shown until the player continues. */
function closeBirds(_client: mjClientBase, { pSite, ready }: MessageOf<typeof messages.OPT_READY>): void {
  const isOwnContinuation = ready === ReadyState.ready && pSite === globalData.mySite;
  if (isOwnContinuation) hideWindows('uihunancszhuoniao');
}

/** Restores how far the players have raised the stake, and asks those who still have to choose. */
function restoreRaises(client: mjClientBase, { playerData }: MessageOf<typeof messages.Reconect_SELF>): void {
  client.data.raises = playerData.map(({ piao }) => piao);

  // `state` is also 0 before the hand begins and, in rooms that don't ask for raises, after the deal.
  const hasBegun = globalData.deskStateType !== DeskState.waiting;
  const isDealt = client.board.seats.some(({ hand }) => hand.length > 0);
  const canChoose = hasBegun && !isDealt;
  const pending = playerData.map(({ state }) => !state && canChoose);
  resumeStakeChoice(client, RAISE_WINDOW, pending);
}

/**
 * How kongs are announced: ordinary ones, and those after which tiles from the wall are turned up. `voice` is the
 * number of a sound clip.
 */
const KONG_CALL = { sign: 'bu' };
const OPENING_KONG_CALL = { sign: 'kaigang', voice: 53 };

export default mahjongTable({
  messages,
  data: hunancsData,
  changes: ownChanges,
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
