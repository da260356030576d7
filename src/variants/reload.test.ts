import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { deskOf } from '../../localhall/Desk.ts';
import type { MahjongDesk } from '../../localhall/mahjong/MahjongDesk.ts';
import { gameRule } from '../../localhall/tables/gameRule.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClient, tableData } from '../core/state/openTable.ts';
import { Label } from '../engine/widgets/Label.ts';
import { hub } from '../hub.ts';
import { handOf } from '../table/board/Board.ts';
import { mjClientBase } from '../table/client/mjClientBase.ts';
import { mjDataBase } from '../table/client/mjDataBase.ts';
import { autoPlayOption, type Offer } from '../table/client/offer.ts';
import { hideWindows } from '../ui/forms/hideWindows.ts';

const client = new WholeClient();
const { time, hall, problems } = client;
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

const table = () => tableClient(mjClientBase);
const data = () => tableData(mjDataBase);
const question = () => (table().offer as unknown as { offer: Offer | null }).offer;
const serverHand = () => (deskOf(hall, hall.players.find(globalData.myUid)!)?.game as unknown as MahjongDesk)?.hand;
/** Returns the server's board as text while the player has to choose a move; otherwise returns null. */
const serverState = () =>
  question() && serverHand() && !serverHand().outcome ? JSON.stringify(serverHand().board) : null;
const isOver = () => hub.uiManager.getUIVisible('uiGamediss');

/** Returns the marks at all seats and on the player's own tiles, the wild tiles, and the winners. */
function marks() {
  const { seats, wild } = data().board;
  const own = handOf(seats[globalData.mySite]!).map((tile) => `${tile.value} ${data().markOf(tile, true)}`);
  // Leaves out the glow of a player who comes close to the maximum value, because the server only announces that once.
  const beside = seats.map((_, seat) => ({ ...data().seatMarks(seat), glows: undefined }));
  return { beside, own: own.sort(), wild, winners: [...new Set(data().huSites)].sort() };
}

async function waitForOwnTurn(): Promise<void> {
  await client.until(
    'the player’s turn',
    () => {
      hideWindows('uigameguidepop', 'uigamepopui');
      if (hub.uiManager.getUIVisible('uigameBigHu')) hub.uiManager.get_loaded_ui('uigameBigHu')!.openSettlement();
      // If auto-play has made the choices before the first turn, it is switched off here.
      if (serverHand()?.openChoices.size && data().trusteeshipState) table().cmd_506(0);
      return isOver() || (serverHand()?.openChoices.size && question());
    },
    300,
  );
  // Waits until the animations before this turn have finished.
  await time.pass(5000);
}

/** Games that are played without a mahjong hand. */
const EXCLUDED_GAMES: unknown[] = [1001, 4003, 4119, 4124, 4143];
/** The lowest room in each game's first rule set. */
const lowestRooms = new Map(
  gameRule.rows.toReversed().map(({ gameid, roomid }) => [gameid, (roomid as number[])[0]!] as const),
);
const rooms = [...lowestRooms].filter(([game]) => !EXCLUDED_GAMES.includes(game)).map(([, room]) => room);
/** A room with a wild tile. The room of the same game in the list above has none. */
const WILD_ROOM = 1264;

test.each([...rooms, WILD_ROOM])(
  'room %i: after a reload at any turn, players and tiles have the same marks as before',
  async (room) => {
    void hub.deskManager.checkAndEnterGameByRoomId(room);

    let turns = 0;
    for (await waitForOwnTurn(); !isOver(); await waitForOwnTurn()) {
      expect(++turns, 'turns of a hand without end').toBeLessThan(200);
      const [expected, hand] = [marks(), serverState()];
      if (hand) expect(expected.wild.toSorted()).toEqual(serverHand().board.wild.toSorted());
      if (hand) await client.reload();
      // Skips the comparison if another player has made a move meanwhile.
      if (hand && serverState() === hand) expect(marks()).toEqual(expected);
      const options = question()?.optArr;
      if (options) table().offer.answer(autoPlayOption(options) ?? options[0]!);
    }

    expect(problems).toEqual([]);
  },
);

test('if the hand ends before a reloaded table is restored, the settlement still names the players', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1001);
  await waitForOwnTurn();

  const desk = deskOf(hall, hall.players.find(globalData.myUid)!)!;
  const names = globalData.deskPlayers.map(({ nick }) => nick);

  vi.spyOn(desk, 'handleRequest').mockImplementationOnce(() => desk.endHand([3, -1, -1, -1]));
  await client.reload();

  const rows = hub.uiManager.get_loaded_ui('uiGamediss')!.rows.children;
  const shown = rows.map((row) => row.find('player/lb_name@Label')!.component(Label)!.text);

  expect(shown.sort()).toEqual(names.sort());
  expect(problems).toEqual([]);
});
