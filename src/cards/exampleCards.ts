import { D } from '../core/config/D.ts';
import { DeskState } from '../core/state/DeskState.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { setSession } from '../demo/setSession.ts';
import type { Table } from '../table/table.ts';
import { showAndSetUp } from '../ui/forms/showForm.ts';
import type { CardBoard, CardSeat } from './board/CardBoard.ts';
import type { CardClient } from './client/CardClient.ts';
import type { CardData } from './client/CardData.ts';
import { doudizhu } from './rules/CardGame.ts';
import { type CardId, cardValue, highFace, idsOf, SUITS, valueOfCard } from './rules/cardIds.ts';

/**
 * Returns cards with the given faces, such as "3 3 8 16", in mixed suits. The same text always gives the same cards.
 */
export function ids(text: string): CardId[] {
  const faces = text.split(' ').map(Number);
  const values = faces.map((face, index) => {
    // Equal faces get different suits.
    const earlierCount = faces.slice(0, index).filter((other) => other === face).length;
    const suit = SUITS[(face + earlierCount) % SUITS.length]!;
    return valueOfCard(highFace(face), suit);
  });

  return idsOf(values);
}

/** Returns cards as they lie in front of a seat that has led them. */
export function playedCards(patternCode: number, text: string): CardSeat['played'] {
  const cards = ids(text).map((id) => ({ paiVal: cardValue(id), paifrom: 0 }));
  const mainCount = doudizhu.analyser.getPaiXingNums(patternCode, cards.length);
  return { res: patternCode, cards, main: mainCount, follows: false };
}

const NAMES = ['清风明月', '老王爱打牌', '江南烟雨', '一路向西'];

/** The data of a settlement in which seats 0 and 2 have won. */
export const pairResult = () => ({
  players: globalData.deskPlayers.map(({ uid: user_id, score }, site) => ({
    user_id,
    init_score: score,
    real_score: site % 2 ? -600 : 600,
    is_double: 0,
  })),
  is_last_ju: 1,
});

/** Shows a table as if a hand were being played; `prepare` lays the cards. */
export function showTable(
  table: Table,
  game: number,
  seats: number,
  prepare: (board: CardBoard) => void,
  rulename = seats === 3 ? '斗地主' : '掼蛋',
): CardClient {
  const room = seats === 3 ? 1301 : 1401;
  D.roomRule = { [room]: { rulename, roomname: '新手场', golddeposit: 50, roomrule: [] } as any };

  const client = table.makeClient() as unknown as CardClient;
  const data = table.makeData() as unknown as CardData;
  setSession({
    gameID: game,
    gameClient: client,
    gameData: data,
    gameSound: table.makeVoice(),
    mySite: 0,
    pNumMax: seats,
    deskStateType: DeskState.playing,
    myUid: 600_000,
    goldSiteID: room,
  });
  setSession({
    deskPlayers: NAMES.slice(0, seats).map((nick, site) => ({
      uid: 600_000 + site,
      site,
      score: 12_800 * (site + 1),
      nick,
    })),
  });

  globalData.getMjconfig(game)!.table = table;

  data.board.own = 0;
  prepare(data.board);

  table.fill(null as never);
  client.load_game();
  showAndSetUp('UiGameUser', () => client.align());

  return client;
}
