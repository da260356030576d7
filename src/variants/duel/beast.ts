import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { TreasureRun } from '../../core/wire/hall/beastRooms.ts';
import { hub } from '../../hub.ts';
import { arePaymentsShownInTime } from '../../table/client/end.ts';
import { mahjongArrivalHandlers, mahjongSteps, queuedScoreHandlers } from '../../table/client/mahjongSteps.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { SeatMarks } from '../../table/client/mjDataBase.ts';
import type { TableRoom } from '../../table/client/roomOf.ts';
import { defineSteps, type Steps } from '../../table/client/steps.ts';
import { mahjongTable } from '../../table/mahjong.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { defineHandlers } from '../../table/protocol/TableMessages.ts';
import { revealWinners, showWins } from '../../table/shows/showWins.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { BeastClient } from './BeastClient.ts';
import { duelData } from './duelData.ts';
import { beastMessages } from './messages.ts';
import { places } from './places.ts';
import { moveReaders } from './recorded.ts';
import { duelArrivals, duelSteps } from './steps.ts';
import { countWallTiles } from './wall.ts';

/** Names of the desks, by the level of the room's beast. */
const DESK_NAMES = ['staticDesk_xuanwu', 'staticDesk_baihu', 'staticDesk_zhuque', 'staticDesk_qinglong'];

class beastData extends duelData {
  override readonly room = roomOfBeast();

  /** Leaves out the multiplier, because the win button already shows the amount that a win would bring. */
  override seatMarks(seat: Seat): SeatMarks {
    const [_multiplier, ...otherBadges] = super.seatMarks(seat).badges ?? [];
    return { badges: otherBadges };
  }
}

/** Configuration of the current room. */
const beastRoomRow = () => D.godBeastRoom[globalData.entergame?.room_id ?? 0];

function roomOfBeast(): TableRoom | null {
  const row = beastRoomRow();
  return row ? { name: row.roomname ?? '', stake: row.base ?? 0, cap: row.MaxCoins ?? 0 } : null;
}

/** Returns the name of the desk; undefined if the room has none of its own. */
function deskNameOfBeast(): string | undefined {
  const level = beastRoomRow()?.godBeastLv ?? 0;
  return DESK_NAMES[level - 1];
}

/** Shows the wins, and then the names of their patterns. */
async function showWinners(client: mjClientBase, wins: Parameters<typeof showWins>[1], isCurrent = () => true) {
  await showWins(client, wins, isCurrent);
  if (!isCurrent()) return;

  const patternNames = await hub.uiManager.getUiFrmPromise('uiGameshennbzhuType');
  if (!isCurrent()) return;

  patternNames?.show();
  await patternNames?.show_hutype(wins);
}

/** Opens the treasure window once the player has seen how the hand ended, for example in a draw. */
async function openTreasure(client: mjClientBase, run: TreasureRun): Promise<void> {
  globalData.endHand();
  const isHandStillOver = await arePaymentsShownInTime(client);
  if (isHandStillOver) showForm('uiGameshennbzdiss', run);
}

const steps: Steps = defineSteps(beastMessages, {
  ...mahjongSteps,
  ...duelSteps,
  WIN_ANIMATION: { change: revealWinners, play: showWinners, holdSeconds: 30 },
  // Opens no result window, because the treasure window shows the result of the hand.
  coinHandSettled: { play: globalData.endHand, holdSeconds: 0 },
  beastHandSettled: { play: openTreasure, holdSeconds: 0 },
});

/** Two-player mahjong in a divine-beast room: the winnings of a run of hands form a treasure that can be claimed. */
export default mahjongTable({
  messages: beastMessages,
  data: beastData,
  replaces: {
    UiGameOper: 'UiGameshennbzOper',
    uigameguidepop: 'uigamepopui',
    uiGameErrenmjBtns: 'uiGameshennbzBtns',
    uiGameErrenmjTingpai: 'uiGameshennbzTingpai',
  },
  sideWindows: ['uiGameshennbzBtns'],
  details: 'UiGameshennbzResult',
  moveReaders,
  tiles: countWallTiles,
  places,
  desk: deskNameOfBeast,
  // Ignores `deskClosed`, because the usual handler would look for a new desk in the coin rooms.
  makeClient: () =>
    new BeastClient(
      steps,
      defineHandlers(beastMessages, {
        ...mahjongArrivalHandlers,
        ...queuedScoreHandlers,
        ...duelArrivals,
        deskClosed: () => true,
      }),
    ),
});
