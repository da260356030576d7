/*
 * Plays a hand in the first battle room through the whole client, then compares the opponents with
 * their profiles in the hall. A listener on the table's messages gathers the player's wins and
 * latest options, and `answerOffer` picks replies from them while the test waits. Later, the test
 * reaches into the local hall's hand to set the coming draws.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { BattleDesk } from '../../localhall/battleroom/BattleDesk.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClient } from '../core/state/openTable.ts';
import { hub } from '../hub.ts';
import { bloodMessages } from '../table/blood/messages.ts';
import { tileValues } from '../table/board/notation.ts';
import type { Option } from '../table/client/offer.ts';
import { Opt_Enum_MJ } from '../table/protocol/codes.ts';
import { requests } from '../table/protocol/requests.ts';
import { BattleClient } from './table/BattleClient.ts';
import { battle } from './table/messages.ts';

const { OPT_CHU_PAI, OPT_HU, OPT_MGANG } = Opt_Enum_MJ;

const client = new WholeClient();

beforeAll(() => client.start());
afterAll(() => client.stop());

test('a player who follows the advice in their first hand wins twice', async () => {
  hub.deskManager.enter_bgbjgGame(hub.BattleRoomConfig.battleRoomInfo[0]!);
  await client.seen('uiActHZStart');

  const table = tableClient(BattleClient);
  const balance = () => globalData.deskPlayers[globalData.mySite]!.score;
  const wins: number[] = [];
  let options: readonly Option[] = [];

  // A win can arrive as a message of its own or inside the `wins` of a shared one. Both pass
  // through here, where the wins of other seats are dropped.
  const storeOwnWin = ({ pSite, paiArr }: any) => {
    if (pSite === globalData.mySite) wins.push(paiArr[0].paiVal);
  };

  // Added before `start`, so that it is in place when the tiles to exchange arrive. It sends the
  // same three tiles straight back as the player's choice.
  eventMananger.AddListener(EventName.on_deal_gamemsg, (id, message) => {
    if (id === battle.OPT_OPERLIST) options = message.optArr;
    if (id === battle.OPT_HU) storeOwnWin(message);
    if (id === battle.SHARED_WIN) message.wins.forEach(storeOwnWin);
    if (id !== bloodMessages.HUAN_SAN_Z) return;
    const [chuPai1, chuPai2, chuPai3] = message.paiArr.map(({ paiVal }: any) => paiVal);
    table.sendRequest(requests.HUAN_SAN_Z, { chuPai1, chuPai2, chuPai3 });
  });
  table.battleFlow.start(false);

  const [spare, dragon] = tileValues('9条 中');
  const preferred = [
    ({ operCode }: Option) => operCode === OPT_HU || operCode === OPT_MGANG,
    ({ operCode, paiArr }: Option) => operCode === OPT_CHU_PAI && paiArr[0]!.paiVal === spare,
  ];

  const answerOffer = () => {
    // The order of `preferred` decides: if a win and the discard of `spare` are both on offer, the
    // win is answered. Without a match, `choice` is undefined and nothing is sent.
    const choice = preferred.map((fits) => options.find(fits)).find(Boolean);
    if (table.offer.isOpen && choice) table.offer.answer(choice);
    return wins.length > 1;
  };

  await client.until('the player’s second win', answerOffer, 150);
  // Only the first win is checked, because the tile of the second one depends on how long the other players think.
  expect(wins[0]).toBe(dragon);
  await client.until('the coins for it', () => balance() > 100_000, 30);

  // After a win, the player isn't asked any more, and automatically wins again on every dragon that they draw.
  const { hand } = client.desk!.game as BattleDesk;
  hand.presetDraws(globalData.mySite, [dragon!, dragon!, dragon!, dragon!]);

  const hasDiscarded = () => hand.board.seats[globalData.mySite]!.discards.some(({ value }) => value === dragon);
  // The first win was on a dragon, so the four preset draws bring the count to five. If the second
  // win was on a dragon too, three of them are enough.
  const hasWon = () => wins.filter((value) => value === dragon).length > 4;

  // The hand may end before all draws are used, so its outcome also ends the wait.
  await client.until('the next dragons', () => hasDiscarded() || hasWon() || hand.outcome, 200);
  expect(hasDiscarded()).toBe(false);
  expect(client.problems).toEqual([]);
});

// Enters no room itself: it reads the players seated by the test above, so it depends on running
// after it.
test('the other players have the same names and portraits as everywhere else in the hall', async () => {
  const opponents = globalData.deskPlayers.filter(({ uid }) => uid !== globalData.myUid);
  expect(opponents).toHaveLength(3);
  for (const { uid, nick, head } of opponents) {
    const profile = await hub.userManager.getUserBaseInfo({ target_user_id: uid });
    expect({ nick, head }).toEqual({ nick: profile.name, head: profile.head });
  }
});
