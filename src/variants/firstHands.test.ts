import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import type { MahjongDesk } from '../../localhall/mahjong/MahjongDesk.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClientOrNull, tableData } from '../core/state/openTable.ts';
import { hub } from '../hub.ts';
import { handOf } from '../table/board/Board.ts';
import { tileValues } from '../table/board/notation.ts';
import { mjClientBase } from '../table/client/mjClientBase.ts';
import { mjDataBase } from '../table/client/mjDataBase.ts';
import { UIEventListener } from '../ui/click/UIEventListener.ts';

const client = new WholeClient();
const { problems } = client;
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

const table = () => tableClientOrNull(mjClientBase);
const data = () => tableData(mjDataBase);
const offered = () => table()?.offer.offer?.optArr ?? [];

/** Taps a tile in the player's own hand as soon as the player can play it. */
async function touch(name: string): Promise<void> {
  const [value] = tileValues(name);
  await client.until(name, () => offered().some(({ paiArr }) => paiArr.some(({ paiVal }) => paiVal === value)), 120);
  const tile = handOf(data().board.seats[globalData.mySite]!).find((candidate) => candidate.value === value)!;
  await (table()!.gameDesk as any).input.playTile(tile);
}

async function press(name: string): Promise<void> {
  const button = () => hub.uiManager.get_loaded_ui('UiGameOper')?.root.child(name);
  await client.until(name, () => offered().length && button(), 120);
  UIEventListener.Get(button()!).onClick!(null!);
}

/** Whether the settlement is shown. Skips the celebration of a great hand, which comes first. */
function hasSettled(): boolean {
  if (hub.uiManager.getUIVisible('uigameBigHu')) hub.uiManager.get_loaded_ui('uigameBigHu')!.openSettlement();
  return hub.uiManager.getUIVisible('uiGamediss');
}

test.each([
  // The first tap on 8万 only shows a warning, because the player still holds a skin tile (bonus tile) while another
  // player is close to the highest score.
  [
    'a player who lays bonus tiles aside to raise the score wins with 清一色',
    2231,
    '3筒 中 4筒 9条 peng 8万 8万 中 西 hu',
    '清一色',
    0,
  ],
  ['a player who discards a red dragon wins with a plain hand', 2201, '中 9筒 hu', '平胡', 1],
  ['a player who lays flower tiles aside wins with a plain hand', 2211, '春 冬 中 9筒 hu', '平胡', 1],
  ['a player whose kong leaves the hand ready wins with that kong at once', 2221, '西 ci', '次胡', 0],
])(
  'the tiles arranged for a player’s first hand lead to the intended win: %s',
  async (_, room, touches, kind, bonusTiles) => {
    void hub.deskManager.checkAndEnterGameByRoomId(room);
    await client.until('the desk', () => client.desk?.game);
    const game = client.desk!.game as unknown as MahjongDesk;
    for (const name of touches.split(' ')) await (/[a-z]/.test(name) ? press(name) : touch(name));
    await client.until('the settlement', hasSettled, 600);
    expect(data().currSuanfen302!.scoreArr[globalData.mySite]!.strContent).toContain(kind);
    // Bonus tiles that are turned over after the win aren't subtracted from the number of tiles left.
    expect(data().board.wall).toBe(game.hand.tilesLeft + bonusTiles);
    expect(problems).toEqual([]);
  },
);
