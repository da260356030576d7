import { globalData } from '../../core/state/GlobalData.ts';
import { hasDeclared, isHandOpen, type Tile } from '../../table/board/Board.ts';
import { changes, declareWithDiscard } from '../../table/board/changes.ts';
import { storeWinNames, toWinNames } from '../../table/client/end.ts';
import { queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import { mjDataBase, type SeatMarks } from '../../table/client/mjDataBase.ts';
import { showWildTiles } from '../../table/client/restore.ts';
import { defineSteps, type Steps } from '../../table/client/steps.ts';
import {
  beginTurnsWithNotice,
  handleOfferWithLight,
  showDeclaringDiscard,
  storeWaits,
  updateReadyHand,
  winAloud,
} from '../../table/client/turns.ts';
import { type MahjongOptions, mahjongTable } from '../../table/mahjong.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { winsStep } from '../../table/shows/showWins.ts';
import type { MarkName } from '../../table/tiles/looks.ts';
import { messages } from './messages.ts';

export class shanxkddData extends mjDataBase {
  override hava_dachulztip = false;
  override bigHuType = new Set(['七小对', '豪华七小对', '一条龙', '清一色']);

  override readonly showsAdvice = true;

  /** No flames are shown above a hand that can win. */
  override get highlightsWin(): boolean {
    return false;
  }

  /**
   * Discards that leave the hand ready are only marked while the player is declaring a ready hand. Before that, only
   * the recommended discard is marked.
   */
  protected override adviceMarkOf(tile: Tile, isOwn: boolean): MarkName | null {
    const { selecting, recommended, canWin } = this.hand;
    const isDeclaring = !!selecting;
    if (isDeclaring) return super.adviceMarkOf(tile, isOwn);

    const isAdviceShown = isOwn && !canWin;
    return isAdviceShown && recommended.includes(tile) ? 'advice' : null;
  }

  /** Marks players who have declared a ready hand, until it is laid down at the end. */
  override seatMarks(seat: Seat): SeatMarks {
    const tiles = this.board.seats[seat];
    if (!tiles || !hasDeclared(tiles)) return {};

    // In replays, the other players' hands lie open from the start. Only the viewer's own hand is laid down at the end.
    const viewerTiles = this.board.seats[globalData.mySite] ?? tiles;
    const isLaidDown = isHandOpen(globalData.IsReplaying ? viewerTiles : tiles);
    return isLaidDown ? {} : { badges: [{ words: '报听', color: 'gold' }], glows: true };
  }
}

export const shanxiSteps: Steps = defineSteps(messages, {
  OPT_ZHUANGCHU_PAI: { play: beginTurnsWithNotice, holdSeconds: 0 },
  OPT_HU: {
    change: changes[messages.OPT_HU],
    play: winAloud,
    holdSeconds: 1.5,
  },
  OPT_BAOTING: {
    change: declareWithDiscard({ isCovered: true }),
    play: (client, message) => {
      // From now on, the player is shown which tiles they wait for, beginning with this discard.
      if (message.pSite === globalData.mySite) client.data.isTing = true;
      return showDeclaringDiscard(Opt_Enum_MJ.OPT_BAOTING)(client, message);
    },
    holdSeconds: 3,
    isOptimistic: true,
  },
  OPT_TINGDATA: {
    play: (client, message) => {
      const hasDeclaredHand = client.data.isHandFixed(globalData.mySite);
      if (hasDeclaredHand) updateReadyHand(client, message);
      else storeWaits(client.data, message);
    },
    holdSeconds: 0,
  },
  Reconect_SELF: {
    change: (board, { have_laizi, player_data }) => {
      board.wild = have_laizi.flatMap(({ LaiziPi, LaiziZI }) => [LaiziPi, LaiziZI]).filter((value) => value > 0);
      for (const [site, seat] of board.seats.entries()) if (player_data[site]) seat.declared = 0;
    },
    play: showWildTiles,
    holdSeconds: 0,
  },
  BIRDS: {},
  PIAOFEN: {
    play: (client, { playerdata }) => {
      const texts = playerdata.map(({ psite: pSite, hunamedata: strContent }) => ({ pSite, strContent }));
      storeWinNames(client, toWinNames(client.data, texts));
    },
    holdSeconds: 0,
  },
  GIVEN_UP_SUITS: {},
  WIN_ANIMATION: winsStep,
  OPT_OPERLIST: { play: handleOfferWithLight, holdSeconds: 0 },
});

/** Defines a table on which players can declare a ready hand with a face-down discard. */
export const shanxi = (options: MahjongOptions) =>
  mahjongTable({
    messages,
    data: shanxkddData,
    steps: shanxiSteps,
    arrivals: queuedScoreHandlers,
    calls: { [Opt_Enum_MJ.OPT_BAOTING]: { sign: 'ting' } },
    ...options,
  });

export default shanxi({
  replaces: { UiGameOper: 'uiGameShanxkddOper', uiGameting: 'uiGameting_shanxkdd' },
  details: 'uiGameshanxkddResult',
});
