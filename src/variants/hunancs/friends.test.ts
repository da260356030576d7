import { afterAll, beforeAll, expect, test } from 'vitest';
import { endRoom, sitWithFriends } from '../../../testing/friendsRoom.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { hub } from '../../hub.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import { uigamescore } from '../../table/friends/uigamescore.ts';
import { ReadyState } from '../../table/protocol/codes.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { messages } from '../gyzj/messages.ts';

const client = new WholeClient();
const { time, line, problems } = client;
beforeAll(() => client.start());
afterAll(() => client.stop());

const data = () => globalData.gameData as mjDataBase;
const isNextHandOffered = () => !!hub.uiManager.get_loaded_ui('uibfRoomInfo')?.btn_next.active;

test.each([
  [4136, 0],
  [4149, 4],
  [4133, 0],
  [4133, 5],
])(
  'friends in game %i see which parts their scores consist of, even if the connection drops (every %i steps; 0: never)',
  async (game, cuts) => {
    const parts: string[] = [];
    let isHurried = false;
    const originalShow = uigamescore.prototype.setpiaofen;

    uigamescore.prototype.setpiaofen = function (scores, seconds) {
      isHurried ||= isNextHandOffered();
      parts.push(...scores.flatMap((score) => score.parts ?? []).map((part) => part.split(':')[0]!));
      return originalShow.call(this, scores, seconds);
    };

    // With `cuts`, the connection in game 4133 also drops just as the scores arrive. The client must still show them.
    // This happens once in each hand, because the server sends the scores again after the reconnect.
    let lastCutHand = 0;
    const stopListening = eventMananger.AddListener(EventName.on_deal_gamemsg, (id) => {
      const hand = client.desk?.hand ?? 0;
      const mustCut = game === 4133 && cuts > 0 && id === messages.CHICKEN_RESULT && hand !== lastCutHand;
      if (!mustCut) return;
      lastCutHand = hand;
      line.cut();
    });
    const room = await sitWithFriends(client, game);
    // With so few tiles, the first hand is usually drawn. In game 4133, players then wait longer for their scores.
    (client.desk as any).game.hand.wall.tiles.splice(0, 50);

    // Plays at least two hands, and continues until a player has won, because only then do scores contain this part.
    for (let hand = 1; hand <= 2 || !parts.includes('胡分'); hand++) {
      for (let step = 1; (data()?.recordData?.list[0]?.score.length ?? 0) < hand; step++) {
        if (step > 400) throw new Error('the hand has no end');
        if (cuts && step % cuts === 0 && step < 20) line.cut();
        await time.pass(2000);
        // If the scores got lost with the connection, those of the next hand contain them.
        if (data()?.currJu >= hand && !data().trusteeshipState) tableClient(mjClientBase).cmd_506(1);
      }
      // After a reconnect, the scores can arrive while the client is still showing the end of the hand.
      await client.until('the whole table', () => !tableClient(mjClientBase).isTableRequested);
      const played = data().recordData!.list.map(({ score }) => score.reduce((sum, amount) => sum + amount, 0) / 100);
      expect(played.reduce((sum, score) => sum + score, 0)).toBe(0);
      expect(globalData.deskPlayers.map(({ score }) => score)).toEqual(played);
    }

    uigamescore.prototype.setpiaofen = originalShow;
    stopListening();
    // The button for the next hand must not appear while the parts of the scores are shown, so that players have time
    // to read them.
    expect(isHurried).toBe(false);
    await endRoom(client, room);
    expect(problems).toEqual([]);
  },
);

test('a friend who reconnects after a drawn hand of game 4133 sees their scores before the next hand is offered', async () => {
  const room = await sitWithFriends(client, 4133);
  // With so few tiles, the hand is usually drawn.
  (client.desk as any).game.hand.wall.tiles.splice(0, 50);
  const stopListening = eventMananger.AddListener(EventName.on_deal_gamemsg, (id) => {
    if (id === messages.Opt_END) line.cut();
  });

  await client.seen('uigyzjjiapiao');
  tableClient(mjClientBase).cmd_506(1);
  const areScoresVisible = () => hub.uiManager.getUIVisible('uigamescore');
  await client.until('the scores', () => areScoresVisible() || isNextHandOffered(), 120);
  expect([areScoresVisible(), isNextHandOffered()]).toEqual([true, false]);

  // A player who has already accepted the next hand isn't asked again.
  tableClient(mjClientBase).receiveMessage(messages.OPT_READY, { pSite: globalData.mySite, ready: ReadyState.ready });
  await time.pass(3000);
  expect(isNextHandOffered()).toBe(false);

  stopListening();
  await endRoom(client, room);
  expect(problems).toEqual([]);
});

test.each([
  [4136, 'uihunancsjiapiao', '加漂'],
  [4133, 'uigyzjjiapiao', '估卖'],
] as const)(
  'in game %i, a player who reconnects after choosing a raise still waits for the other players',
  async (game, name, choiceText) => {
    const room = await sitWithFriends(client, game);
    await client.seen(name);

    const { sharedQuestion } = (client.desk as any).game;
    const originalSubmit = sharedQuestion.submit.bind(sharedQuestion);
    const others: [number, number][] = [];

    sharedQuestion.submit = (seat: number, raise: number) =>
      seat === globalData.mySite ? originalSubmit(seat, raise) : others.push([seat, raise]);

    const form = () => hub.uiManager.get_loaded_ui(name)!;
    UIEventListener.Get(form().btns.children[1]!).onClick!(null!);
    await time.pass(3000);
    line.cut();
    await time.pass(8000);
    expect([hub.uiManager.getUIVisible(name), form().lbtips.text]).toEqual([
      true,
      `请等待其他玩家选择${choiceText}...`,
    ]);

    for (const answer of others) originalSubmit(...answer);
    await client.until('the deal', () => !hub.uiManager.getUIVisible(name) && data().board.wall > 0);
    expect(data().raises[globalData.mySite]).toBe(1);
    await endRoom(client, room);
    expect(problems).toEqual([]);
  },
);
