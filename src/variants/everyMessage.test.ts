import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { Desk } from '../../localhall/Desk.ts';
import { MahjongDesk } from '../../localhall/mahjong/MahjongDesk.ts';
import { StepBarrier } from '../../localhall/StepBarrier.ts';
import { mahjongRooms } from '../../testing/mahjongRooms.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableData } from '../core/state/openTable.ts';
import { app } from '../engine/app.ts';
import { Label } from '../engine/widgets/Label.ts';
import { hub } from '../hub.ts';
import { handOf } from '../table/board/Board.ts';
import type { mjClientBase } from '../table/client/mjClientBase.ts';
import { mjDataBase } from '../table/client/mjDataBase.ts';
import type { Layout, List } from '../table/protocol/layouts.ts';
import type { TableMessages } from '../table/protocol/TableMessages.ts';
import { hideWindows } from '../ui/forms/hideWindows.ts';

const client = new WholeClient();
const { time, problems } = client;
beforeAll(() => client.start());
afterEach(async () => {
  vi.restoreAllMocks();
  await client.leaveTable();
});
afterAll(() => client.stop());

/** Messages that end the session or the table, or contain the whole table. */
const EXCLUDED = ['room_77', 'room_99', 'OPT_RECONECT'];
/** Values for fields that must contain a special tile of one game: a flag or a star. */
const SPECIAL_TILES: Record<string, number | undefined> = { ahanQiVal: 55, XingVal: 56 };

const table = () => globalData.gameClient as mjClientBase;
const seats = () => globalData.deskPlayers.length;
const isList = (part: object): part is List<any> => 'item' in part;

/**
 * Builds a message body as a server might send it: with existing players, seats and tiles, and `amount` in the other
 * number fields.
 */
function createBody(layout: Layout, amount: number, seat = amount): object {
  const valueFor = (name: string, part: object): unknown => {
    if (!isList(part)) return fieldOf(name, part as { none: unknown }, amount, seat);
    const { item } = part;
    const items = [...Array(amount && seats()).keys()];
    return items.map((at) => ('none' in item ? fieldOf(name, item, amount, at) : createBody(item, amount, at)));
  };

  return Object.fromEntries(Object.entries(layout).map(([name, part]) => [name, valueFor(name, part)]));
}

function fieldOf(name: string, { none }: { none: unknown }, amount: number, seat: number): unknown {
  if (typeof none === 'string') return amount ? '清一色' : '';
  if (/^desk_?id$/i.test(name)) return globalData.deskID;
  if (/^uid$/i.test(name)) return globalData.deskPlayers[seat]?.uid ?? 0;
  if (/site|owner|zhuang/i.test(name)) return seat % seats();
  if (!/val|chupai|^pai$|laiz/i.test(name)) return amount;

  const hand = handOf(tableData(mjDataBase).board.seats[globalData.mySite]!);

  return SPECIAL_TILES[name] ?? hand[Number(/\d/.exec(name)?.[0] ?? seat) % hand.length]!.value;
}

/**
 * Leaves out reports of moves that don't match the board. They aren't faults, because the client then reloads the whole
 * table.
 */
const faults = () => problems.filter(([, parts]) => (parts as unknown[])[1]?.constructor !== Error);

const brokenTexts = () =>
  app.scene.root
    .componentsBelow(Label)
    .filter(({ node, text }) => node.activeInTree && /NaN|undefined|null/.test(text))
    .map(({ text }) => text);

test.each([...mahjongRooms])(
  'game %i: messages other than moves cause neither an error nor a stuck table',
  async (_, room) => {
    void hub.deskManager.checkAndEnterGameByRoomId(room);

    const hasOffer = () => {
      hideWindows('uigameguidepop', 'uigamepopui');
      // Another player may win before the first turn.
      if (hub.uiManager.getUIVisible('uiGamediss')) hub.deskManager.goldAgainPlayGame();
      return table()?.offer.offer;
    };

    await client.until('the player’s turn', hasOffer, 300);
    // From here on, only this test sends messages on behalf of the server.
    vi.spyOn(StepBarrier.prototype, 'waitForAll').mockImplementation(() => {});
    vi.spyOn(MahjongDesk.prototype as any, 'handleAnswer').mockImplementation(() => {});
    // The client also answers the questions that this test invents.
    vi.spyOn(Desk.prototype, 'warnAboutMove').mockReturnValue();
    await time.pass(3000);

    const messages = globalData.gameCurrMsg as TableMessages<any>;
    // Moves are left out, as they must match the tiles on the table. Other tests play whole hands.
    const tested = Object.entries(messages.layouts as Record<string, Layout>).filter(
      ([name, layout]) => !EXCLUDED.includes(name) && !('flgReconn' in layout),
    );

    for (const [name, layout] of tested) {
      const id = (messages as unknown as Record<string, number>)[name]!;
      for (const amount of [0, 1, 2]) {
        table().offer.close();
        eventMananger.sendEvent(EventName.on_deal_gamemsg, id, createBody(layout, amount));
        await time.pass(3500);
        expect([name, amount, ...faults(), ...brokenTexts()]).toEqual([name, amount]);
        if (!table().isTableRequested) table().requestFullTable();
        await client.until(`the table after ${name}`, () => !table().isTableRequested, 60);
      }
    }
  },
);
