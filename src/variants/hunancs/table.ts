import { globalData } from '../../core/state/GlobalData.ts';
import type { Tile } from '../../table/board/Board.ts';
import { showScoresOnly } from '../../table/client/end.ts';
import { mahjongSteps, queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { mjDataBase, type SeatMarks } from '../../table/client/mjDataBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { extendStep, type Steps } from '../../table/client/steps.ts';
import { beginTurnsWithNotice, showMeld } from '../../table/client/turns.ts';
import { raiseSteps, resumeStakeChoice } from '../../table/families/stakes.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { winsStep } from '../../table/shows/showWins.ts';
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
  showScoreParts,
} from './shows.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

export class hunancsData extends mjDataBase {
  override dachulztipstr = '是否确定打出赖子？';
  override gameConfig = { JianziHu: '见字胡', Tingcount: 27 };
  override bigHuType = new Set(['碰碰胡', '清一色', '将将胡', '全求人', '七对', '豪华七对', '双豪华七对']);
  override partNames = ['胡分', '漂分', '鸟分'];

  /**
   * `OPT_TING` declares a ready hand at other tables but means a kong here, so it is left out: tapping a tile only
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
/** `ready` in message 100 if the player is ready for the next hand. */
const READY_STATE = 20;
const KONG_CALL = { sign: 'bu' };
const OPENING_KONG_CALL = { sign: 'kaigang', voice: 53 };
const openingStep = (code: 251 | 252 | 253) => ({ change: changes[code], play: showMeld(code), holdSeconds: 2 });

const steps: Steps<mjClientBase> = {
  30: extendStep({ play: beginTurnsWithNotice, holdSeconds: 0 }, endQuestions),
  // In friend rooms, the birds are shown until the player continues.
  100: extendStep(mahjongSteps[100], (_client, { pSite, ready }: Message<100>) => {
    if (ready === READY_STATE && pSite === globalData.mySite) hideWindows('uihunancszhuoniao');
  }),
  103: { play: swapSeats, holdSeconds: 4, ackId: 103 },
  114: {
    change: (board, { laizp }: Message<114>) => {
      board.wild = [laizp];
    },
    play: showWild,
    holdSeconds: 5,
    ackId: 114,
  },
  ...raiseSteps(RAISE_WINDOW),
  206: extendStep({ ...mahjongSteps[206], change: changes[206] }, () => hideWindows(...OPENED_TILE_WINDOWS)),
  251: openingStep(251),
  252: openingStep(252),
  253: openingStep(253),
  300: {
    change: changes[300],
    play: (client, { playerData }: Message<300>) => {
      client.data.raises = playerData.map(({ piao }) => piao);
      // In rooms that don't ask for raises, `state` stays 0 even after the deal, so check for dealt tiles as well.
      const isDealt = client.board.seats.some(({ hand }) => hand.length > 0);
      const pending = playerData.map(({ state }) => !state && !isDealt);
      resumeStakeChoice(client, RAISE_WINDOW, pending);
    },
    holdSeconds: 0,
  },
  301: { play: showBirds, holdSeconds: 8, ackId: 301 },
  303: { change: changes[303], play: showOpeningWin, holdSeconds: 12, ackId: 303 },
  305: { play: askForLastTile, holdSeconds: 0 },
  306: { change: changes[306], play: showOpenedTiles, holdSeconds: 8, ackId: 306 },
  307: { change: changes[307], play: closeOpenedTiles, holdSeconds: 0 },
  310: { play: askForOpeningWin, holdSeconds: 0 },
  313: { play: announcePatterns, holdSeconds: 8, ackId: 313, ackAfter: 0.5 },
  314: { change: changes[314], play: hideHand, holdSeconds: 0 },
  315: { play: explainNoWin, holdSeconds: 0 },
  322: winsStep,
  501: extendStep(mahjongSteps[501], (client) => {
    endQuestions(client);
    hideWindows(...OPENED_TILE_WINDOWS);
  }),
  503: { play: restore, holdSeconds: 0 },
  401: { play: showScoreParts, holdSeconds: 0 },
  [Opt_Enum_MJ.Gold_Score]: { play: showScoresOnly, holdSeconds: 0 },
};

/** Turns up the wild tile. If the hand is already under way, as after a reconnect, the animation is skipped. */
function showWild(client: mjClientBase, message: Message<114>): unknown {
  const isUnderWay = client.board.seats.some(({ discards, melds }) => discards.length + melds.length > 0);
  return isUnderWay
    ? mahjongSteps[300]!.play!(client, { la_jiArr: client.data.raises })
    : mahjongSteps[114]!.play!(client, message);
}

export default mahjongTable({
  messages,
  data: hunancsData,
  steps,
  arrivals: queuedScoreHandlers,
  calls: {
    203: KONG_CALL,
    204: KONG_CALL,
    205: KONG_CALL,
    251: OPENING_KONG_CALL,
    252: OPENING_KONG_CALL,
    253: OPENING_KONG_CALL,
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
});
