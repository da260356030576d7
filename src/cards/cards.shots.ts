/*
 * Opens doudizhu and guandan tables in fixed situations, one for each entry of `shots`. An entry
 * passes `showTable` a function that writes seats, turn and last play straight into the board,
 * then uses the returned client to raise cards, show a result or open a window. Since the fields
 * are set by hand, card lists, counts and the play to beat have to be kept in agreement here. Some
 * entries build on others and wait for them first.
 */
import { globalData } from '../core/state/GlobalData.ts';
import { hub } from '../hub.ts';
import { UIEventListener } from '../ui/click/UIEventListener.ts';
import { showForm } from '../ui/forms/showForm.ts';
import type { CardBoard } from './board/CardBoard.ts';
import doudizhuTable from './doudizhu/table.ts';
import { ids, pairResult, playedCards, showTable } from './exampleCards.ts';
import guandanTable from './guandan/table.ts';
import type { PlayToBeat } from './rules/CardGame.ts';
import { faceOf, idsOf } from './rules/cardIds.ts';
import { pokerHandType as t } from './rules/patterns.ts';

/** Gives the player a turn in which they have to beat this play. */
function askToBeat(board: CardBoard, last: PlayToBeat): void {
  // `CardClient.play` returns at once while `index` is negative, so a turn alone would not let the
  // player act.
  Object.assign(board, { turn: { seat: 0, kind: 'follow', since: 0 }, index: 1, last });
}

function layDoudizhu(board: CardBoard): void {
  const [own, right, left] = board.seats;
  // These are 20 cards: the 17 of a deal plus the three bottom cards 4, 9 and 13, which the
  // landlord at seat 0 has taken up.
  own!.cards = ids('3 3 4 5 6 7 7 8 8 9 10 11 12 12 13 14 15 15 16 17');
  own!.count = 20;
  // The five cards played explain the count: 17 - 5 = 12.
  Object.assign(right!, { count: 12, played: playedCards(t._1n0, '3 4 5 6 7') });
  Object.assign(left!, { count: 2, word: 'buchu' });
  // The counter gives the faces 3 to 17 the numbers 0 to 4 in rotation: 3 gets 0, 7 gets 4, 8 gets
  // 0 again. So each possible number is on view.
  Object.assign(board, {
    landlord: 0,
    bottom: ids('4 9 13'),
    isCalling: false,
    multiple: 6,
    bonus: { pattern: 3, factor: 2 },
    task: { number: 4, factor: 2 },
    counter: { left: Object.fromEntries(Array.from({ length: 15 }, (_, at) => [at + 3, at % 5])), played: {} },
  });
  // Has to match what seat 1 shows: five cards in a row, of which 3 is the lowest.
  askToBeat(board, { site: 1, res: t._1n0, num: 5, minpai: 3 });
}

/** The end of a hand: the remaining cards are laid open. */
function showEnd(landlord: number, hasWon: boolean): void {
  const client = showTable(doudizhuTable, 1001, 3, (board) => {
    // Has to come first, because it sets seat 0 as landlord and gives the player a turn, both of
    // which the next line overrides.
    layDoudizhu(board);
    Object.assign(board, { landlord, isOver: true, turn: null });
    const [own, right, left] = board.seats;
    Object.assign(right!, { cards: ids('3 5 5 9 10 13'), played: null });
    Object.assign(left!, { cards: ids(hasWon ? '4 4 11' : '4'), count: 0, word: null, played: null });
    // After a loss, the player keeps the 20 cards from `layDoudizhu`.
    if (hasWon) Object.assign(own!, { cards: [], count: 0, played: playedCards(t._2_0, '14 14') });
  });
  client.gameDesk.showResult(hasWon);
}

export const shots = {
  doudizhu: () => {
    const client = showTable(doudizhuTable, 1001, 3, layDoudizhu);
    // One step higher than the 3 to 7 on the table, so this selection beats it.
    client.gameDesk.hand.raise(ids('4 5 6 7 8'));
  },
  doudizhuCalls: () => {
    const client = showTable(doudizhuTable, 1001, 3, (board) => {
      for (const seat of board.seats) seat.count = 17;
      board.seats[0]!.cards = ids('3 3 4 5 6 7 7 8 8 8 8 11 12 12 13 14 15');
      board.seats[2]!.word = 'bujiao';
      Object.assign(board.seats[1]!, { isOpen: true, cards: ids('3 4 4 5 5 6 9 9 10 10 11 11 13 13 14 15 17') });
      Object.assign(board, { turn: { seat: 0, kind: 'call', since: 0 }, task: { number: 1, factor: 2 } });
    });
    client.gameDesk.hand.glow(ids('8 8 8 8'), 9);
  },
  guandan: () => {
    showTable(guandanTable, 4124, 4, (board) => {
      const hand = '2 3 4 5 5 6 7 7 8 8 9 9 9 10 10 10 11 11 12 13 13 13 14 14 16 17';
      // The list above has 26 cards; the one added by number makes 27. The same number is in
      // `wild` below, so the player holds a wild card.
      board.seats[0]!.cards = [...ids(hand), ...idsOf([27])];
      board.seats[0]!.count = 27;
      Object.assign(board.seats[1]!, { count: 22, played: playedCards(t._3_2, '6 6 6 3 3') });
      Object.assign(board.seats[2]!, { count: 20, word: 'buchu' });
      Object.assign(board.seats[3]!, { count: 0, place: 1 });
      Object.assign(board, { level: 7, levels: [7, 7], wild: idsOf([27, 27]) });
      // `num` counts the triple and the pair together, while `minpai` is the face of the triple,
      // 6, and not the lower 3 of the pair.
      askToBeat(board, { site: 1, res: t._3_2, num: 5, minpai: 6 });
    });
  },
  guandanChoice: () => {
    const client = showTable(guandanTable, 4124, 4, (board) => {
      Object.assign(board.seats[0]!, { cards: ids('2 3 4 9 9 12 17 17'), count: 8 });
      Object.assign(board, { level: 7, levels: [7, 7], turn: { seat: 0, kind: 'lead', since: 0 }, index: 1 });
    });
    const { hand, node } = client.gameDesk;

    // Filtering the hand by face finds both cards of face 17, whatever their ids are.
    hand.raise(client.board.seats[0]!.cards.filter((id) => faceOf(id) === 17));
    node.find('OperPanel/oper/chuBtn@')!.ensureComponent(UIEventListener).click();
  },
  doudizhuHopeless: () => {
    showTable(doudizhuTable, 1001, 3, (board) => {
      layDoudizhu(board);
      // Without three or four equal cards, or 16 and 17 together, nothing here beats the three 15s
      // set as `last`.
      board.seats[0]!.cards = ids('3 3 4 4 6 7 8 9');
      board.seats[1]!.played = playedCards(t._2_w, '16 17');
      Object.assign(board, { last: { res: t._3_0, num: 3, minpai: 15, site: 1 }, counter: null });
    });
  },
  doudizhuWon: () => showEnd(0, true),
  doudizhuLost: () => showEnd(2, false),
  guandanEnd: async () => {
    const client = showTable(guandanTable, 4124, 4, (board) => {
      Object.assign(board, { level: 7, levels: [7, 7], isOver: true, multiple: 4 });
      Object.assign(board.seats[0]!, { place: 1 });
      Object.assign(board.seats[1]!, { cards: ids('3 3 5 6 9 9 10 12 12 13 14'), count: 11 });
      // Partners sit opposite each other in guandan, so places 1 and 2 for seats 0 and 2 are a win
      // for the player's side.
      Object.assign(board.seats[2]!, { place: 2, played: playedCards(t._2_0, '14 14') });
      Object.assign(board.seats[3]!, { cards: ids('3 4 4 8 8 17'), count: 6 });
    });
    client.gameDesk.showResult(true);
  },
  guandanDiss: async () => {
    await shots.guandanEnd();
    const form = await hub.uiManager.getUiFrmPromise('UiPokerDiss');
    form!.show(() => {}, pairResult());
  },
  pokerDiss: async () => {
    const client = showTable(doudizhuTable, 1001, 3, layDoudizhu);
    Object.assign(client.board, { isOver: true, turn: null });
    // `sum` is the product of the other factors: 2 × 2 × 2 × 2 = 16. `CardData.times` doubles it
    // to 32 if the player is the landlord.
    client.data.multiples = {
      init: 1,
      jiao: 1,
      qiangjiao: 1,
      qiang: 2,
      zha: 2,
      paidui: 2,
      chuntian: 1,
      task: 2,
      mingpai: 1,
      sum: 16,
    };

    const form = await hub.uiManager.getUiFrmPromise('UiPokerDiss');
    // The amounts add up to zero: 1600 - 800 - 800. Seat 2 starts with exactly 800, so its loss
    // leaves it with nothing.
    const players = globalData.deskPlayers.map(({ uid: user_id, score }, site) => ({
      user_id,
      init_score: site === 2 ? 800 : score,
      real_score: site ? -800 : 1600,
      is_double: site ? 0 : 1,
    }));
    form!.show(() => {}, { players, is_last_ju: 1 });
  },
  pokerDissInfo: async () => {
    // The details belong to the settlement, so its factors and window have to be there first.
    await shots.pokerDiss();
    showForm('UiPokerDissInfo');
  },
  pokerSetting: () => {
    showTable(doudizhuTable, 1001, 3, layDoudizhu);
    showForm('UiPokerSetting');
  },
};
