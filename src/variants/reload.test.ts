import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { InterruptedHand } from '../../testing/interruptedHand.ts';
import { mahjongRooms } from '../../testing/mahjongRooms.ts';
import { thingsWithoutTilePlaces } from '../../testing/screen.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { letNobodyWinUntil } from '../../testing/wins.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { Label } from '../engine/widgets/Label.ts';
import { hub } from '../hub.ts';
import { hideWindows } from '../ui/forms/hideWindows.ts';

const client = new WholeClient();
const { time, problems } = client;
beforeAll(async () => {
  await client.start();
  // With fewer frames, the hands take half as long to play.
  time.frameRate = 20;
});
afterEach(async () => {
  vi.restoreAllMocks();
  await client.leaveTable();
});
afterAll(() => client.stop());

const rooms = [...mahjongRooms.values()];
/** A room in which the suits of the hand are sorted by the dealt tiles, which the server doesn't repeat after a reload. */
const SORTED_ROOM = 1201;
/** A room with a wild tile. The room of the same game in the list above has none. */
const WILD_ROOM = 1264;

// Each room is played twice, because most games make new players the banker of their first hand.
test.each([...rooms, WILD_ROOM, ...rooms])(
  'room %i: an interruption changes nothing that the player sees',
  async (room) => {
    void hub.deskManager.checkAndEnterGameByRoomId(room);
    const hand = new InterruptedHand(client, room === SORTED_ROOM ? thingsWithoutTilePlaces : undefined);
    letNobodyWinUntil(() => hand.interruptions.comparisons > 0);
    await hand.play();
    expect(problems).toEqual([]);
  },
);

test('if the hand ends before a reloaded table is restored, the settlement still names the players', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1001);
  await client.until('the desk', () => {
    // Players who play a game for the first time see its introduction first.
    hideWindows('uigameguidepop');
    return client.desk && hub.scenceManager.isInGamesceen();
  });
  await time.pass(5000);

  const desk = client.desk!;
  const names = globalData.deskPlayers.map(({ nick }) => nick);

  vi.spyOn(desk, 'handleRequest').mockImplementationOnce(() => desk.endHand([3, -1, -1, -1]));
  await client.reload();

  const rows = hub.uiManager.get_loaded_ui('uiGamediss')!.rows.children;
  const shown = rows.map((row) => row.find('player/lb_name@Label')!.component(Label)!.text);

  expect(shown.sort()).toEqual(names.sort());
  expect(problems).toEqual([]);
});
