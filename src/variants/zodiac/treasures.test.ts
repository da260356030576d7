import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { deskOf } from '../../../localhall/Desk.ts';
import { addItems, countOf } from '../../../localhall/handlers/bagItems.ts';
import { chooseMove } from '../../../localhall/mahjong/ComputerPlayer.ts';
import type { ZodiacHand } from '../../../localhall/zodiac/ZodiacHand.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClientOrNull } from '../../core/state/openTable.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { common } from '../../table/protocol/common.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { zodiacData } from './zodiacData.ts';

const BELL = 5109;
const client = new WholeClient();
const { time, hall, line, problems } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

const table = () => tableClientOrNull(mjClientBase);
const data = () => globalData.gameData as zodiacData;

test('a player can set a flower and a treasure aside, multiply a win with a card, and turn over three tiles at once', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1051);

  const hand = () => (client.desk as any).game.hand as ZodiacHand;
  const ownSeat = () => data().board.seats[globalData.mySite]!;
  const panel = () => hub.uiManager.get_loaded_ui('UiGameOper');
  const pressButton = (name: string) => UIEventListener.Get(panel()!.root.child(name)!).onClick!(null!);
  const offeredButtons = () => (table()?.offer?.isOpen ? (panel()?.root.children.map(({ name }) => name) ?? []) : []);

  // The treasure (a tile that multiplies wins) is set aside automatically, the flower when the player presses its
  // button.
  await client.until('the flower', () => offeredButtons().includes('buhua'), 120);
  expect([ownSeat().rows.bao?.length, data().treasures[globalData.mySite]]).toEqual([1, 2]);
  pressButton('buhua');
  await client.until('the player’s turn', () => ownSeat().rows.flowers?.length === 1 && table()!.offer.isOpen);

  // Players can only choose a card for a win after many payments, so this simulates them.
  hand().anger[globalData.mySite] = 50;

  const cards = () => hub.uiManager.get_loaded_ui('uigame12xzAngerSelect')!;
  const areCardsShown = () =>
    hub.uiManager.getUIVisible('uigame12xzAngerSelect') && cards().cards.children.length === 3;
  let multipleWithoutCard = 0;

  await client.until(
    'the cards',
    () => {
      const { offer } = table()!;
      if (offer.isOpen && hand().openChoices.has(globalData.mySite)) {
        const { code: operCode, tiles } = chooseMove(hand(), globalData.mySite);
        const paiArr = tiles.map((paiVal) => ({ paiVal, paiflg: 0 }));
        multipleWithoutCard = data().worth?.beishu ?? 0;
        offer.answer({ operCode, flgAuto: 0, paiNum: tiles.length, paiArr });
      }

      return areCardsShown();
    },
    900,
  );
  UIEventListener.Get(cards().cards.children[1]!).onClick!(null!);

  // Looks for an amount that the player has received, because they may have paid for other wins before.
  const won = () => data().Score_details[globalData.mySite]?.find(({ tile, score }) => tile > 0 && score > 0);
  await client.until('the payment', won, 60);
  const factor = won()!.beishu / multipleWithoutCard;
  expect([2, 3, 5]).toContain(factor);
  // The list of payments names the card, because the win is otherwise worth less.
  expect(won()!.detail).toContain(`怒气×${factor}`);

  // In the last phase of a hand, players who have already won turn over three tiles at once.
  const { tiles } = (hand() as any).wall;
  tiles.splice(0, tiles.length - 20);

  const stageButton = () => offeredButtons().find((name) => name.includes('call-'));
  await client.until('the button that turns over tiles', stageButton, 120);
  expect(ownSeat().drawn.length).toBe(3);
  const acknowledge = vi.spyOn(table()!, 'acknowledge');
  pressButton(stageButton()!);
  await client.until('the tiles on the table', () => !ownSeat().drawn.length, 10);
  // Fewer of the awaited tiles may be left now, and a win may be worth more, so the client requests a new list.
  expect(acknowledge).toHaveBeenCalledWith(common.OPT_TINGDATA);

  hub.uiManager.get_loaded_ui('UiGameMain')!.requestAutoPlay();
  // The player's wins must still be there after a reconnect.
  line.cut();
  await client.until('the settlement', () => hub.uiManager.getUIVisible('uiGamediss'), 900);
  expect(data().resultWords(globalData.mySite).patterns[0]).toContain('共胡');
  await time.pass(1000);
  expect(problems).toEqual([]);
});

test('a golden bell (an item) turns a player’s loss into a gain of the same amount', async () => {
  const player = hall.players.find(globalData.myUid)!;
  addItems(hall, player, [{ prop_id: BELL, prop_num: 1 }]);

  const lines = () => data().Score_details[globalData.mySite] ?? [];
  const hasLost = () => lines().some(({ score }) => score < 0);
  const isOver = () => hub.uiManager.getUIVisible('uiGamediss');
  // The player may not lose anything in a hand, so play until they do.
  do {
    hub.uiManager.get_loaded_ui('uiGamediss')!.back_hall();
    await client.until('the hall', () => hub.scenceManager.isInHall());
    void hub.deskManager.checkAndEnterGameByRoomId(1071);
    await client.until('the bell', () => data()?.bells[globalData.mySite] === 1, 120);
    hub.uiManager.get_loaded_ui('UiGameMain')!.requestAutoPlay();
    await client.until('a loss or the end', () => hasLost() || isOver(), 900);
  } while (!hasLost());

  const { game } = deskOf(hall, player) as any;
  // The client only uses up the golden bell when it shows the coins that the player has lost.
  await client.until('the bell to be used up', () => !data().bells[globalData.mySite], 20);

  expect(countOf(player, BELL)).toBe(0);

  // The list contains the loss and what the bell has brought, so it adds up to the coins that the player has won.
  const isComplete = () => {
    const total = lines().reduce((sum, { score }) => sum + score, 0);
    return total === game.runningScores()[globalData.mySite];
  };
  await client.until('the complete list of payments', isComplete, 20);
  line.cut();
  await time.pass(3000);
  await client.until('the same list after a reconnect', isComplete, 20);
  expect(problems).toEqual([]);
});

test('a player who reconnects still sees their golden bells', async () => {
  await client.leaveTable();
  addItems(hall, hall.players.find(globalData.myUid)!, [{ prop_id: BELL, prop_num: 5 }]);
  void hub.deskManager.checkAndEnterGameByRoomId(1071);
  const ownBells = () => data()?.bells[globalData.mySite] ?? 0;
  await client.until('the bells', ownBells, 120);

  line.cut();
  await time.pass(8000);
  expect(ownBells()).toBeGreaterThan(0);
});

test('a player’s balance goes up when a golden bell turns a loss into a gain, although the server reports the loss', async () => {
  // The hall doesn't know about the payment below, so the hand must not go on there.
  client.desk!.stop();
  await time.pass(3000);

  const { myUid, deskPlayers } = globalData;
  const ownScore = () => globalData.getPlayerByUID(myUid)!.score!;
  const newBalance = ownScore() + 300;
  const players = deskPlayers.map(({ uid: user_id }) => ({ user_id, real_score: user_id === myUid ? -300 : 100 }));
  const receive = (id: number, message: object) => eventMananger.sendEvent(EventName.on_deal_hallmsg, id, message);

  receive(Hall.deskBalancesChanged.id, { players: [{ user_id: myUid, gold: newBalance }] });
  receive(Hall.coinsPaid.id, { is_over: 0, players, extradata: '' });
  await time.pass(5000);
  expect(ownScore()).toBe(newBalance);
});
