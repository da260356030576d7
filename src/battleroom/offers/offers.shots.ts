/*
 * Defines the pictures of the battle rooms' offer windows, each as a function that brings the game
 * into the right state and then opens a window. Some windows open directly over the hall with
 * fixed data, others over an example table, and offerShot goes through the server, so its content
 * is whatever the reply holds. The shots write to the shared GameModel and don't restore it
 * afterwards.
 */
import { enterHall, overHall } from '../../demo/enterHall.ts';
import type { Shot } from '../../demo/shots.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { createExampleBoard, showBoard } from '../../table/exampleTable.ts';
import { openForm } from '../../ui/forms/showForm.ts';
import { GameModel } from '../model/GameModel.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import { battleServer } from '../net/schema.ts';
import { showReceived } from './showReceived.ts';

/**
 * Takes a picture of an offer window. Opens the lobby of the battle rooms first, because the server sends offers over
 * the lobby's connection.
 */
const offerShot =
  (name: string): Shot =>
  async () => {
    await enterHall();
    (await hub.uiManager.getUiFrmPromise('UiGoldMain_other'))!.show({});
    // Sending succeeds only once the connection is up, so this repeats until the message is
    // accepted. Without the wait, the request for the offer below could be made too early.
    while (!battleConnection.send(battleServer.C2s_Xintiao)) await new Promise<void>((done) => clock.after(50, done));
    GameModel.battleData.sendEventCondition(name);
  };

const conf = {
  award: [
    [{ num: 12_000 }, { id: 100136, num: 1 }],
    [{ num: 48_000 }, { id: 100135, num: 2 }, { id: 100131, num: 1 }],
    [{ num: 168_000 }, { id: 100134, num: 3 }, { id: 100131, num: 3 }],
  ],
  rate: [2, 5, 15],
  recharge: [500321, 500322, 500323],
};
const giftShot = (name: string): Shot => {
  const open = overHall('uiGamebgbjgpochangift', { name, status: JSON.stringify({ conf, all_return: 12_000 }) });
  return () => {
    // Set when the picture is taken, not when the list of shots is built, so that the deadline is
    // 40 seconds ahead of the server's time at that moment. It is set before the window opens.
    GameModel.battleData.ruinEnds = battleConnection.serverTime + 40;
    return open();
  };
};

/** Shows a window for choosing a card, over a table in the middle of a hand. */
const cardShot =
  (name: 'uigamebgbjgjiabei' | 'uigamebgbjgjiafan'): Shot =>
  async () => {
    await showBoard(createExampleBoard());
    // Replaces the whole backpack, so the window finds two each of these three items whatever the
    // player had before.
    GameModel.role.backpack = [100401, 100403, 100408].map((id) => ({ id, num: 2, endtime: 2_000_000_000 }));
    const form = (await openForm(name, battleConnection.serverTime + 15))!;
    // The arguments are the player's index at the table and the code of the chosen card. Code 1
    // means no card, so the next call shows a player who declined.
    form.showUser(1, 4);
    form.showUser(2, 1);
  };

export const shots = {
  battleLobby: overHall('UiGoldMain_other', {}),
  uiActStartGodCard: offerShot('artifact_card'),
  uiActGameArtifact: offerShot('ad_blessing'),
  uiGamebgbjgBuyTip: offerShot('recommended_recharge'),
  uiActHZStart: overHall(
    'uiActHZStart',
    () => {},
    () => {},
  ),
  comeback: giftShot('comeout_back'),
  winnerGift: giftShot('winner_takes_all'),
  uigamebgbjgjiabei: cardShot('uigamebgbjgjiabei'),
  uigamebgbjgjiafan: cardShot('uigamebgbjgjiafan'),
  battleRewards: async () => {
    await enterHall();
    // Four items fit on one page. The end times can be 0 because showReceived reads only the id
    // and the number.
    showReceived([
      { id: 100000, num: 1_234_567, endtime: 0 },
      { id: 100129, num: 1, endtime: 0 },
      { id: 100403, num: 30, endtime: 0 },
      { id: 100135, num: 2, endtime: 0 },
    ]);
  },
};
