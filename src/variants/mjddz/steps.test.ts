/*
 * Checks how this table's board changes with the server's messages, and what the player's own
 * turn, the client and the button panel make of a given board. The first tests send drafts through
 * `receive` and then read the board. The later ones fill in the board by hand and use stubs that
 * record what is played, sent or shown. The hub, the session and the clock are global, so a test
 * sets those it needs before it creates the object that it checks.
 */
import { expect, test } from 'vitest';
import { emptyCardBoard, ownRecords } from '../../cards/board/CardBoard.ts';
import type { CardClient } from '../../cards/client/CardClient.ts';
import { OwnTurn } from '../../cards/client/OwnTurn.ts';
import { readCardAnswer } from '../../cards/messages/requests.ts';
import { type CardId, cardValue, idsOf } from '../../cards/rules/cardIds.ts';
import {
  cardsOf,
  type pokerCardRecord,
  pokerHandType,
  type pokerPlay,
  sizeOfPlay,
} from '../../cards/rules/patterns.ts';
import { OperPanel } from '../../cards/view/OperPanel.ts';
import type { MessageC2S } from '../../core/wire/messages.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { Signal } from '../../engine/Signal.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { messages } from './messages.ts';
import { tileSteps } from './steps.ts';
import { emptyTileState, type TileBoard } from './TileBoard.ts';
import { TileClient } from './TileClient.ts';
import { TileData } from './TileData.ts';
import { tileGame } from './tileGame.ts';

const seated = (): TileBoard => ({ ...emptyCardBoard(4, 0), ...emptyTileState() });

/**
 * Encodes the draft and decodes it again, so that the step gets a decoded message and not the
 * draft itself. Only `change` runs, never `play`, so no client or desk is needed. A message
 * without a step leaves the board as it is.
 */
function receive(board: TileBoard, id: number, draft: object): void {
  const message = messages.DecodeMsg(id, messages.encode(id, draft));
  tileSteps[id]?.change?.(board, message);
}

const single = (optsite: number) => ({ operCode: pokerHandType._1_0, optsite, paiArr: [{ paiVal: 5 }] });

test('when a player leads, the previous plays disappear, but the text of a player who refused to play alone stays until tiles have been played', () => {
  const board = seated();
  // With `curropt: 2`, seat 3 has to beat a play, whereas 1 would let it lead.
  receive(board, messages.OPT_RECONECT, { deskState: 20, curruser: 3, curropt: 2, operArr: [single(2), single(1)] });
  expect(board.turn).toMatchObject({ seat: 3, kind: 'follow' });
  receive(board, messages.PLAY_ALONE_REFUSED, { site: 0 });
  receive(board, messages.TURN, { pSite: 2, opt: 1 });
  // A seat's text takes precedence over its play here, so null means that it has neither. The lead
  // has removed the plays of seats 1 and 2, but not the refusal of seat 0.
  expect(board.seats.map(({ played, word }) => word ?? played)).toEqual(['bujiao', null, null, null]);
  receive(board, messages.TURN, { pSite: 3, opt: 2 });
  expect(board.seats[0]!.word).toBeNull();
});

test('after a reconnect, a revealed hand counts as hidden until the server sends its tiles again', () => {
  const board = seated();
  receive(board, messages.OPT_RECONECT, { deskState: 20, playerArr: [{ pSite: 1, handNum: 2 }] });
  // The entry at index 1 belongs to seat 1. Its flag alone mustn't open the hand, because the
  // tiles only come with `SHOWN_HAND`.
  receive(board, messages.HAND_STATE, { playerData: [{}, { isMingPai: 1 }] });
  expect(board.seats[1]!.isOpen).toBe(false);
  receive(board, messages.SHOWN_HAND, { pSite: 1, paiArr: [{ paiVal: 5 }, { paiVal: 6 }] });
  expect(board.seats[1]!.isOpen).toBe(true);
});

test('after a reconnect, nobody’s previous play is shown to a player who leads', () => {
  const board = seated();
  receive(board, messages.OPT_RECONECT, { deskState: 20, curruser: 3, curropt: 1, operArr: [single(2), single(1)] });
  expect(board.turn).toMatchObject({ seat: 3, kind: 'lead' });
  expect(board.seats.map(({ played }) => played)).toEqual([null, null, null, null]);
});

test('a player who reconnects after the end of a hand sees what the others were left with, not what they played last', () => {
  const board = seated();
  const playerArr = [{ pSite: 1, handNum: 1, showArr: [{ paiVal: 9 }] }, { pSite: 2 }];
  // Seat 1 last played a 5 but was left with a 9, so only the 9 may appear. Seat 2 has a last play
  // too, but no remaining tiles, and must end up empty.
  receive(board, messages.OPT_RECONECT, { deskState: 60, playerArr, operArr: [single(2), single(1)] });
  expect(board.seats.map(({ cards }) => cards.map(cardValue))).toEqual([[], [9], [], []]);
});

test('a player who reconnects while another one is asked to play alone can’t lead yet', () => {
  const board = seated();
  receive(board, messages.OPT_RECONECT, { deskState: 20, curruser: 0, curropt: 1 });
  // The first message alone would let seat 0 lead. This one reports that seat 2 is still being
  // asked, which has to take the turn away again.
  receive(board, messages.HAND_STATE, { curr_opercode: messages.PLAY_ALONE_REQUEST, site: 2 });
  expect(board.turn).toBeNull();
});

test('a turn message without a turn changes nothing, so a player who leads can still reveal their hand', () => {
  const board = seated();
  receive(board, messages.TURN, { pSite: 0, opt: 1, isMing: 1 });
  // `opt: 0` stands for no turn. If this message were applied like the one before, its `isMing: 0`
  // would also take away the right to reveal the hand.
  receive(board, messages.TURN, { pSite: 0, opt: 0, isMing: 0 });
  expect(board).toMatchObject({ turn: { seat: 0, kind: 'lead' }, mayOpen: true });
});

// `tileSteps` sets the step of this message to undefined, which replaces the one from the common
// steps, so `receive` finds nothing to apply.
test('the message that names the first player doesn’t start their turn, because tiles are exchanged first', () => {
  const board = seated();
  receive(board, messages.OPT_ZHUANGCHU_PAI, { pSite: 0 });
  expect(board.turn).toBeNull();
});

// Four equal tiles of value 33 are an ordinary bomb. Without auto-play the whole hand goes at
// once, which makes 4 tiles. With auto-play, `chooseAutoPlay` picks the lowest tile and leads it
// alone, which makes 1.
test.each([
  ['plays it at once', 0, 4],
  ['leads a single tile during auto-play', 1, 1],
])('a player who leads with only a bomb left %s', (_, auto, expected) => {
  const board = seated();
  Object.assign(board.seats[0]!, { cards: idsOf([33, 33, 33, 33]), auto });
  receive(board, messages.TURN, { pSite: 0, opt: 1 });
  board.index = 1;

  const sizes: number[] = [];
  // A pass is recorded as 0, so it would show up in the sizes instead of going unnoticed.
  const play = (made: pokerPlay | null) => sizes.push(made ? sizeOfPlay(made) : 0);
  const gameDesk = { areaOf: () => undefined };
  // `later` drops its callback, so nothing that is put off can add a play to the list.
  const client = { game: tileGame, board, gameDesk, later: () => () => {}, secondsFor: () => 20, play };
  const turn = new OwnTurn(client as unknown as CardClient);

  turn.update();
  turn.moveForPlayer();
  expect(sizes).toEqual([expected]);
});

test('a wild tile that leads alone is sent as the lowest tile, and wild tiles of other plays as what they stand for', () => {
  const sent: unknown[] = [];
  // Reads the tiles back from the encoded message, so the test compares what is really sent: each
  // tile's own value and the value it stands for.
  const sendMsg = (_desk: number, _game: number, message: MessageC2S) =>
    void sent.push(readCardAnswer(message.Encode())!.paiArr.map(({ paiVal, realval }) => [paiVal, realval]));
  hub.msgHelper = { sendMsg } as never;
  setSession({ netState: true, loginState: true });

  for (const values of [[46], [5], [5, 46]]) {
    const board = Object.assign(seated(), { index: 1 });
    board.seats[0]!.cards = idsOf(values);
    // The client isn't handed the board directly. It is only available through the session's data,
    // which is therefore replaced before each client is created.
    setSession({ gameData: Object.assign(new TileData(4), { board }) });

    const client = new TileClient(tileGame, { [pokerHandType._1_0]: {}, [pokerHandType._2_0]: {} });
    client.gameDesk = { align: () => {}, hand: { raise: () => {} } } as never;
    client.play(tileGame.analyser.checkPokerHands(ownRecords(tileGame, board))[0]!);
  }

  // The flower 46 counts as 1 when it leads alone, but as 5 when it completes a pair with a 5.
  expect(sent).toEqual([
    [[46, 1]],
    [[5, 5]],
    [
      [5, 5],
      [46, 5],
    ],
  ]);
});

// The play to beat is a straight from 10. In the first hand, 46 can stand for 12 or 17, giving
// straights from 12 or 13. In the second, four wild tiles can also turn 13 into a bomb of five.
// The raised tiles are the same each time, so they alone don't tell which reading was shown.
test.each([
  ['straights', [13, 14, 15, 16, 46]],
  ['a bomb and straights', [13, 46, 47, 48, 49]],
])('wild tiles are played as the hint has shown them, even if the same tiles also form %s', (_, values) => {
  setClock(new VirtualClock());
  hub.AudioHelper = {} as never;

  const board = Object.assign(seated(), { last: { res: pokerHandType._1n0, num: 5, minpai: 10, site: 1 } });
  board.seats[0]!.cards = idsOf(values);

  const meaningOf = (cards: readonly pokerCardRecord[]) => cards.map(({ val, laival }) => [val, laival]);
  const shown: unknown[] = [];
  const played: unknown[] = [];
  const hand = {
    raised: new Set<CardId>(),
    changed: new Signal(),
    // Keeps the ids, as the real hand would, and records what each tile stands for in this hint.
    raise: (ids: CardId[], cards: pokerCardRecord[]) => {
      hand.raised = new Set(ids);
      shown.push(meaningOf(cards));
    },
  };

  const play = (made: pokerPlay) => played.push(meaningOf(cardsOf(made)));
  const client = { game: tileGame, board, turn: { noteChoice: () => {} }, play };
  const panel = new OperPanel(app.scene.canvas, client as never, hand as never, { buttonsY: 0 });
  panel.show({ seat: 0, kind: 'follow', since: 0 });

  // Clicks hint and play in turn, five times. The stubbed `play` removes no tiles, so each hint
  // starts from the same hand.
  for (const name of Array(5).fill(['tishiBtn', 'chuBtn']).flat()) {
    panel.node.find(`oper/${name}@`)!.ensureComponent(UIEventListener).click();
  }
  expect(played).toEqual(shown);
});
