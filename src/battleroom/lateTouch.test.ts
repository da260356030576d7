import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../testing/wholeClient.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { Touch } from '../engine/touch/Touch.ts';
import { touches } from '../engine/touch/touches.ts';
import { hub } from '../hub.ts';
import { tileValues } from '../table/board/notation.ts';
import type { mjDataBase } from '../table/client/mjDataBase.ts';
import type { BattleClient } from './table/BattleClient.ts';

const client = new WholeClient();

beforeAll(() => client.start());
afterAll(() => client.stop());

test('who touches a tile just after his discard reads nothing of what it would have left him waiting for', async () => {
  hub.deskManager.enter_bgbjgGame(hub.BattleRoomConfig.battleRoomInfo[0]!);
  await client.seen('uiActHZStart');
  (globalData.gameClient as BattleClient).between.start(false);
  const data = () => globalData.gameData as mjDataBase;
  const own = () => data().board.seats[globalData.mySite]!;
  const [spare] = tileValues('9条');
  await client.until('a discard that leaves him ready', () => data().tingArr.has(spare!), 90);

  const { tiles, handCamera } = globalData.gameClient!.gameDesk as any;
  const touchSpare = () => {
    const tile = own().hand.find(({ value }) => value === spare)!;
    const touch = new Touch(1, handCamera.toInterface(tiles.placeOf(tile)));
    touches.free.emit('start', touch);
    touches.free.emit('end', touch);
    return data().hand.raised === tile;
  };
  const list = () => hub.uiManager.get_loaded_ui('uiGameting')!.tingroot.active;
  expect([touchSpare(), list()]).toEqual([true, true]);
  await client.until('what the server discards for who is silent', () => own().discards.length);
  expect([touchSpare(), list()]).toEqual([true, false]);
});
