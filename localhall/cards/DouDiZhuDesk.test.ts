import { expect, test } from 'vitest';
import { ddzMsg } from '../../src/cards/messages/ddzMsg.ts';
import { doudizhu } from '../../src/cards/rules/CardGame.ts';
import { useClock, VirtualClock } from '../../src/engine/clock.ts';
import { Desk } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { DouDiZhuDesk } from './DouDiZhuDesk.ts';
import { presetDeck } from './presetDeck.ts';

const time = useClock(new VirtualClock());
const GOOD = '12 12 12 13 13 13 13 14 14 14 14 15 15 15 15 16 17';

/** One person at a desk, in seat 0, who is told `told`. */
function sitDown(hands: string[]) {
  const desk = new Desk(new HallServer(), {
    gameId: 1001,
    room: 1301,
    rule: [],
    players: [1, 2, 3],
    place: {},
    balance: () => 1_000_000,
    settle: (scores) => scores,
  });
  desk.isComputer = (seat) => seat > 0;
  const told: [id: number, message: any][] = [];
  desk.send = (_seat, id, body) => void told.push([id, ddzMsg.DecodeMsg(id, body)]);
  const game = new DouDiZhuDesk(desk, presetDeck(desk, doudizhu, hands));
  const until = (id: number, times = 1) => {
    while (told.filter(([other]) => other === id).length < times) time.advance(100);
  };
  return { game, told, until };
}

test('who lets the table play hears so again after a new deal, which has cleared it', () => {
  const { game, told, until } = sitDown([GOOD]);
  until(311);
  game.hear(0, 506, Uint8Array.of(1));
  until(101, 2);
  const before = told.length;
  until(311, 4);
  const news = told.slice(before).find(([id]) => id === 506)?.[1];
  expect(news?.tuoGuanArr.map(({ status }: { status: number }) => status)).toEqual([1, 0, 0]);
  game.stop();
});
