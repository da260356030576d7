import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import type { CardDesk } from '../../localhall/cards/CardDesk.ts';
import { deskOf } from '../../localhall/Desk.ts';
import { addItems } from '../../localhall/handlers/bagItems.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClient } from '../core/state/openTable.ts';
import { hub } from '../hub.ts';
import type { TileBoard } from '../variants/mjddz/TileBoard.ts';
import { CardClient, DESK_ITEM } from './client/CardClient.ts';
import { cardValue } from './rules/cardIds.ts';

const TILES = 1411;
const client = new WholeClient();
const { time, hall, problems } = client;
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

const table = () => tableClient(CardClient);
const player = () => hall.players.find(globalData.myUid)!;
/** A desk whose hand has ended may close before the page reconnects to it. */
const isOver = () => !deskOf(hall, player()) || table().board.isOver;
/** Returns the question that the server is asking a player, or null if there is none. Each question is a new object. */
const question = () => {
  const desk = deskOf(hall, player())?.game as unknown as CardDesk | undefined;
  return (desk as unknown as { question: { seat: number; index: number } | null })?.question ?? null;
};

function visibleState() {
  const { turn } = table();
  const board = table().board as TileBoard;
  // Ignores fields that depend on how the table reached its state, or that are computed again.
  const { asked, index, jokerOut, isCalling, chosen, opened, given, ...rest } = board;
  return {
    ...rest,
    seats: board.seats.map(({ cards, played, ...seat }) => ({
      ...seat,
      // When a player refuses to play alone against the other three, the text at their seat isn't restored by a reload,
      // so it is ignored here.
      word: globalData.goldSiteID === TILES && seat.word === 'bujiao' ? null : seat.word,
      cards: cards.map(cardValue).sort(),
      played: played?.cards ?? [],
    })),
    turn: [board.turn?.seat, board.turn?.kind, turn.isHopeless],
    players: globalData.deskPlayers.map(({ uid, nick }) => [uid, nick]),
    state: globalData.deskStateType,
  };
}

/** Answers like auto-play, but doesn't leave it switched on. */
function playTurn(): void {
  table().turn.moveForPlayer();
  table().cmd_506(0);
}

async function waitForTurn(): Promise<void> {
  const isAsked = () => {
    const { turn, own } = table().board;
    if (turn?.kind === 'give') playTurn();
    return isOver() || (turn && turn.seat === own && question()?.seat === own);
  };

  await client.until('the own turn', isAsked, 300);
  await time.pass(200);
}

test.each([1301, 1401, TILES])('room %i: a reload at any turn restores the same table', async (room) => {
  for (const prop_id of [103, 104]) addItems(hall, player(), [{ prop_id, prop_num: 1 }]);
  void hub.deskManager.checkAndEnterGameByRoomId(room);
  await client.until('the desk', () => {
    const start = hub.uiManager.get_loaded_ui('uigameDoubleStart');
    if (start?.node.active) start.onClickStart();
    return deskOf(hall, player()) && hub.scenceManager.isInGamesceen();
  });
  await time.pass(1000);

  for (await waitForTurn(); !isOver(); await waitForTurn()) {
    const asked = question();
    if (room === 1301) {
      table().useItem(DESK_ITEM.lookAtBottomCards);
      table().useItem(DESK_ITEM.countCards);
    }
    await time.pass(500);

    const stateBefore = visibleState();
    const { endsAt } = table().turn;
    await client.reload();

    // The turn may have ended during the reload.
    const isSameTurn = asked && question() === asked;
    if (isSameTurn) {
      expect(visibleState()).toEqual(stateBefore);
      expect(Math.abs(table().turn.endsAt - endsAt)).toBeLessThan(1500);
    }
    playTurn();
  }

  expect(problems).toEqual([]);
});
