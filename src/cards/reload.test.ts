import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { CardDesk } from '../../localhall/cards/CardDesk.ts';
import { deskOf } from '../../localhall/Desk.ts';
import { addItems } from '../../localhall/handlers/bagItems.ts';
import type { SharedQuestion } from '../../localhall/SharedQuestion.ts';
import { down, move, tap, up } from '../../testing/fakeFinger.ts';
import { Interruptions } from '../../testing/interruptions.ts';
import { visibleThings } from '../../testing/screen.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClient } from '../core/state/openTable.ts';
import { Hall } from '../core/wire/hallMessages.ts';
import { app } from '../engine/app.ts';
import { hub } from '../hub.ts';
import { hideWindows } from '../ui/forms/hideWindows.ts';
import { ownTurn } from './board/CardBoard.ts';
import { CardClient, DESK_ITEM } from './client/CardClient.ts';
import { ddzMsg } from './messages/ddzMsg.ts';
import { type CardId, cardValue } from './rules/cardIds.ts';

const client = new WholeClient();
const { time, hall, problems } = client;
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

/** The parts of the server's desk that tell what it is asking. */
interface AskingDesk {
  hands: number[][];
  question: { seat: number; number: number } | null;
  /** The question which tiles the players exchange, in games with tiles. */
  exchangeQuestion?: SharedQuestion<number[]> | null;
}

const table = () => tableClient(CardClient);
const player = () => hall.players.find(globalData.myUid)!;
const desk = () => deskOf(hall, player())?.game as unknown as (CardDesk & AskingDesk) | undefined;
const isExchanging = () => !!desk()?.exchangeQuestion?.isOpen(globalData.mySite);
/** A height at which the player's cards can be touched. */
const HAND_Y = -270;
const isOver = () => hub.uiManager.getUIVisible('UiPokerDiss');

function serverState(): string | undefined {
  const { hands, question, exchangeQuestion } = desk() ?? {};
  const choosingSeats = exchangeQuestion?.seats.filter((seat) => exchangeQuestion.isOpen(seat));
  return hands && JSON.stringify([hands, question?.number, choosingSeats]);
}

/** What is visible. Two equal cards look the same, so cards are listed by value instead of by id. */
function listThings(): string[] {
  const toValue = (_text: string, place: string, id: string) => `${place}/${cardValue(Number(id) as CardId)}`;
  const things = visibleThings().map((thing) => thing.replace(/(hand|cards:\/\/\w+)\/(\d+)/g, toValue));
  return things.sort();
}

const interruptions = new Interruptions(client, serverState, listThings);

async function waitForQuestion(): Promise<void> {
  const isAsked = () => {
    hideWindows('uigameDoubleunlockTips');
    const { turn, own } = table().board;
    return isOver() || isExchanging() || (turn?.seat === own && desk()?.question?.seat === own);
  };
  await interruptions.waitUntil('a question', isAsked, 300);
}

/** Answers with taps: passes if possible. Otherwise, plays a card, or gives away as many as necessary. */
async function answer(): Promise<void> {
  const question = desk()?.question;
  const buttons = app.scene.canvas.find('GameDesk/OperPanel/oper')!.children.filter(({ active }) => active);
  const passButton = buttons.find(({ name }) => /^(bu|yaobuqi)/.test(name));
  const playButton = buttons.find(({ name }) => /^(chu|ok)Btn/.test(name));
  // During a long interruption, the table may already have moved for the player. Then there are no buttons.
  if (playButton && !passButton) raiseCards(isExchanging() ? 3 : 1);

  const button = passButton ?? playButton;
  if (button) tap(button.worldPosition.x, button.worldPosition.y);
  // If the taps had no effect, the table would only answer for the player later.
  await client.until('the answer', () => !isExchanging() && (!question || desk()?.question !== question), 5);
}

/** Slides a finger over more and more cards until enough of them are raised. */
function raiseCards(count: number): void {
  const { hand } = table().gameDesk;
  for (let end = 560; end > -600 && hand.raised.size < count; end -= 40) {
    down(600, HAND_Y);
    move(end, HAND_Y);
    up(end, HAND_Y);
  }
}

async function sitDown(room: number): Promise<void> {
  void hub.deskManager.checkAndEnterGameByRoomId(room);
  await client.until('the desk', () => {
    const start = hub.uiManager.get_loaded_ui('uigameDoubleStart');
    if (start?.node.active) start.onClickStart();
    return deskOf(hall, player()) && hub.scenceManager.isInGamesceen();
  });
}

test.each([1301, 1401, 1411])('room %i: an interruption changes nothing that the player sees', async (room) => {
  for (const prop_id of [103, 104]) addItems(hall, player(), [{ prop_id, prop_num: 1 }]);
  await sitDown(room);

  for (await waitForQuestion(); !isOver(); await waitForQuestion()) {
    if (room === 1301) {
      table().useItem(DESK_ITEM.lookAtBottomCards);
      table().useItem(DESK_ITEM.countCards);
    }

    const { endsAt } = table().turn;
    const question = desk()?.question;
    await interruptions.check('while the player is asked');
    // If the player can't beat the last play, the table has passed for them in the meantime.
    if (desk()?.question !== question) continue;

    // Only some questions say when they were asked.
    const isTimed = question && table().board.turn?.since;
    if (isTimed) expect(Math.abs(table().turn.endsAt - endsAt)).toBeLessThan(1500);
    await answer();
  }

  await time.pass(5000);
  await interruptions.checkDroppedConnection();
  expect(problems).toEqual([]);
});

test.each([1301, 1411])(
  'room %i: after a reload, the player can go on and sees the others, even if the server sends only the state of the table',
  async (room) => {
    await sitDown(room);
    await waitForQuestion();
    const players = () => globalData.deskPlayers.map(({ uid, nick, score }) => [uid, nick, score]);
    const state = () => [table().board.own, table().board.seats[globalData.mySite]?.cards.length, players()];
    const before = state();

    const seating = vi.spyOn(CardDesk.prototype as any, 'sendSeats').mockReturnValue(undefined);
    await client.reload();
    await waitForQuestion();
    await time.pass(1000);
    expect(state()).toEqual(before);
    seating.mockRestore();
  },
);

test('the settlement opens even if the connection drops at the end of the hand and the server has closed the desk', async () => {
  await sitDown(1301);
  await waitForQuestion();
  deskOf(hall, player())!.stop();

  const result = { init_score: 100, real_score: 0, is_double: 0 };
  const players = globalData.deskPlayers.map(({ uid: user_id }) => ({ user_id, ...result }));
  eventMananger.sendEvent(EventName.on_deal_gamemsg, ddzMsg.OPT_DAOPAI, { playerArr: [] });
  hall.push(globalData.myUid, Hall.coinHandSettled, { players, is_last_ju: 1 });
  await time.pass(1000);
  hall.setPlace(globalData.myUid, {});
  client.line.cut();
  await client.until('the settlement', isOver, 20);
});

test('a player whose play was lost with the connection can play again, even if the server doesn’t repeat its question', async () => {
  await sitDown(1301);
  await waitForQuestion();
  const mustPlay = () => ['lead', 'follow'].includes(table().board.turn!.kind);
  while (!mustPlay()) {
    await answer();
    await waitForQuestion();
  }

  const { number } = desk()!.question!;
  const question = vi.spyOn(CardDesk.prototype as any, 'sendQuestion').mockReturnValue(undefined);
  client.line.cut();
  table().turn.moveForPlayer();
  expect(ownTurn(table().board)).toBeNull();

  await client.until('the turn', () => ownTurn(table().board), 10);
  expect([desk()!.question!.number, table().board.index]).toEqual([number, number]);

  // Auto-play only starts after two missed turns, but this is still the first one.
  table().turn.moveForPlayer();
  expect(table().data.trusteeshipState).toBe(false);
  question.mockRestore();
});
