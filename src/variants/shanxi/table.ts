import { globalData } from '../../core/state/GlobalData.ts';
import { hasDeclared, type Tile } from '../../table/board/Board.ts';
import { changes, declareWithDiscard } from '../../table/board/changes.ts';
import { storeWinNames, toWinNames } from '../../table/client/end.ts';
import { queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import { mjDataBase, type SeatMarks } from '../../table/client/mjDataBase.ts';
import { showWildTiles } from '../../table/client/restore.ts';
import type { Steps } from '../../table/client/steps.ts';
import {
  beginTurnsWithNotice,
  handleOfferWithLight,
  showDeclaringDiscard,
  storeWaits,
  updateReadyHand,
  winAloud,
} from '../../table/client/turns.ts';
import { type MahjongOptions, mahjongTable } from '../../table/mahjong.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { winsStep } from '../../table/shows/showWins.ts';
import { messages } from './messages.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

export class shanxkddData extends mjDataBase {
  override hava_dachulztip = false;
  override readonly wildMark = 'hun';
  override bigHuType = new Set(['七小对', '豪华七小对', '一条龙', '清一色']);

  override readonly showsAdvice = true;

  /** No flames are shown above a hand that can win. */
  override get highlightsWin(): boolean {
    return false;
  }

  /**
   * Discards that leave the hand ready are only marked while the player declares. Before that, only the recommended
   * discard is marked.
   */
  override markOf(tile: Tile, isOwn = false) {
    const { selecting, recommended, canWin } = this.hand;
    const isBest = isOwn && !selecting && !canWin && tile.value === recommended;
    return super.markOf(tile, isOwn && !!selecting) ?? (isBest ? 'advice' : null);
  }

  override seatMarks(seat: Seat): SeatMarks {
    const tiles = this.board.seats[seat];
    return tiles && hasDeclared(tiles) ? { badges: [{ words: '报听', color: 'gold' }], glows: true } : {};
  }
}

export const shanxiSteps: Steps = {
  30: { play: beginTurnsWithNotice, holdSeconds: 0 },
  206: {
    change: changes[206],
    play: winAloud,
    holdSeconds: 1.5,
  },
  208: {
    change: declareWithDiscard({ isCovered: true }),
    play: (client, message: Message<208>) => {
      // From now on, the player is shown which tiles they wait for, beginning with this discard.
      if (message.pSite === globalData.mySite) client.data.isTing = true;
      return showDeclaringDiscard(208)(client, message);
    },
    holdSeconds: 3,
    isOptimistic: true,
  },
  210: {
    play: (client, message) =>
      client.data.locked(globalData.mySite) ? updateReadyHand(client, message) : storeWaits(client.data, message),
    holdSeconds: 0,
  },
  300: {
    change: (board, { have_laizi, player_data }: Message<300>) => {
      board.wild = have_laizi.flatMap(({ LaiziPi, LaiziZI }) => [LaiziPi, LaiziZI]).filter((value) => value > 0);
      for (const [site, isDeclared] of player_data.entries()) if (isDeclared) board.seats[site]!.declared = 0;
    },
    play: showWildTiles,
    holdSeconds: 0,
  },
  301: {},
  302: {
    play: (client, { playerdata }: Message<302>) => {
      const texts = playerdata.map(({ psite: pSite, hunamedata: strContent }) => ({ pSite, strContent }));
      storeWinNames(client, toWinNames(client.data, texts));
    },
    holdSeconds: 0,
  },
  315: {},
  322: winsStep,
  500: { play: handleOfferWithLight, holdSeconds: 0 },
};

export const shanxi = (options: MahjongOptions) =>
  mahjongTable({
    messages,
    data: shanxkddData,
    steps: shanxiSteps,
    arrivals: queuedScoreHandlers,
    calls: { 208: { sign: 'ting' } },
    ...options,
  });

export default shanxi({
  replaces: { UiGameOper: 'uiGameShanxkddOper', uiGameting: 'uiGameting_shanxkdd' },
  details: 'uiGameshanxkddResult',
});
